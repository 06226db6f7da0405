/*
 * Walks a protobuf message by its descriptor and sets its fields by reflection to values drawn
 * from short lists of awkward numbers and texts, so it needs to know nothing of the message type.
 * Nested messages send write back into fill, one level deeper. Each draw moves the one generator
 * on, so a repeat needs the same calls in the same order and not only the same seed.
 */
#pragma once

#include <google/protobuf/message.h>

#include <random>

// Fills a message with whatever a peer could put there: nothing, too much, and texts of the wrong kind. The
// same seed gives the same message.
class Scribble {
 public:
  Scribble(unsigned seed, int most) : dice_(seed), most_(most) {}

  void fill(google::protobuf::Message& message, int depth = 0) {
    const auto& type = *message.GetDescriptor();
    for (int i = 0; i < type.field_count(); ++i) {
      const auto& field = *type.field(i);
      const int most = field.is_repeated() ? 4 : 1;
      // upTo includes its bound: a single field is left out half the time, a list gets 0 to 4
      // entries. Messages at depth 4 stay empty, which ends types that contain themselves.
      for (int count = upTo(depth > 3 ? 0 : most); count > 0; --count) write(message, field, depth);
    }
  }

  int number() {
    const int numbers[] = {0,  1,  2,   3,   4,   5,   6,    7,     8,     12,    16,    50,
                           -1, -2, -10, 100, 301, 901, 1903, 10001, 10500, 20001, most_, -most_};
    return pick(numbers);
  }

 private:
  using Field = google::protobuf::FieldDescriptor;

  void write(google::protobuf::Message& message, const Field& field, int depth) {
    const auto& values = *message.GetReflection();
    const bool list = field.is_repeated();
    switch (field.cpp_type()) {
      case Field::CPPTYPE_INT32:
        return list ? values.AddInt32(&message, &field, number())
                    : values.SetInt32(&message, &field, number());
      case Field::CPPTYPE_INT64:
        return list ? values.AddInt64(&message, &field, big()) : values.SetInt64(&message, &field, big());
      case Field::CPPTYPE_DOUBLE:
        return values.SetDouble(&message, &field, number() / 3.0);
      case Field::CPPTYPE_BOOL:
        return values.SetBool(&message, &field, number() > 0);
      case Field::CPPTYPE_STRING:
        return list ? values.AddString(&message, &field, text()) : values.SetString(&message, &field, text());
      default:
        return fill(list ? *values.AddMessage(&message, &field) : *values.MutableMessage(&message, &field),
                    depth + 1);
    }
  }

  // Three times in four an ordinary number, else one times 2^31: 1 becomes 2,147,483,648, one more
  // than an int32 holds.
  int64_t big() { return upTo(3) ? number() : int64_t{number()} << 31; }

  std::string text() {
    const char* TEXTS[] = {"",          "0",           "1,2,3",      "{}",       "[]",           "[1,2]",
                           "{\"1\":2}", "张飞",        "1;2",        "1_2",      "a|b",          "\xFF",
                           "-1",        "99999999999", "{",          "[[1]]",    "[\"a\",null]", "w",
                           ",",         ";",           "{\"a\":{}}", "1:2:3",    "5,",           "%",
                           "<font>",    "1,0,901,-1",  "1-2",        "301_20001"};
    return pick(TEXTS);
  }

  int upTo(int most) { return std::uniform_int_distribution(0, most)(dice_); }

  template <class Value, size_t Size>
  Value pick(const Value (&values)[Size]) {
    // The bound is the last index, since upTo can return it.
    return values[upTo(Size - 1)];
  }

  std::mt19937 dice_;
  int most_;
};
