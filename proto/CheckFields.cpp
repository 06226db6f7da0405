/*
 * Walks through the raw bytes of a serialized message and throws when a singular field comes
 * twice, when a value breaks off or when its wire type is unknown. shapeOf turns a descriptor into
 * a table by field number, once per thread and type. Check then goes along the bytes tag by tag
 * and starts a new Check, with its own record of seen fields, for a nested message.
 */
#include "proto/CheckFields.h"

#include <bitset>
#include <stdexcept>
#include <string>
#include <unordered_map>
#include <vector>

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;

namespace {

[[noreturn]] void refuse(const Descriptor& type, const std::string& why) {
  throw std::runtime_error("Bad data format: " + type.name() + why);
}

// Sizes the bitset of seen fields, so shapeOf turns down a type with a number of 128 or more.
constexpr size_t MOST_FIELDS = 128;

// What the check must know of a type, at hand by number, since it looks at every field of every message.
struct Shape {
  struct Field {
    bool single = false;
    const Shape* inner = nullptr;
  };
  const Descriptor& type;
  std::vector<Field> fields;
};

const Shape& shapeOf(const Descriptor& type) {
  // One for each thread, since a program can be client and server.
  thread_local std::unordered_map<const Descriptor*, Shape> shapes;
  if (const auto known = shapes.find(&type); known != shapes.end()) return known->second;
  Shape shape{type, {}};
  for (int i = 0; i < type.field_count(); ++i) {
    const FieldDescriptor& field = *type.field(i);
    const auto number = static_cast<size_t>(field.number());
    if (number >= MOST_FIELDS) throw std::logic_error(field.full_name() + " has too high a number");
    if (number >= shape.fields.size()) shape.fields.resize(number + 1);
    const Descriptor* inner = field.message_type();
    shape.fields[number] = {!field.is_repeated(), inner ? &shapeOf(*inner) : nullptr};
  }
  // The shapes of inner types are in the map before this one. Pointers to them stay good as it
  // grows, since unordered_map doesn't move its elements.
  return shapes.emplace(&type, std::move(shape)).first->second;
}

enum WireType { VARINT = 0, FIXED64 = 1, DELIMITED = 2, FIXED32 = 5 };

class Check {
 public:
  Check(std::string_view body, const Shape& shape) : rest_(body), shape_(shape) {}

  void run() {
    while (!rest_.empty()) {
      const uint64_t tag = varint();
      // A tag holds the field's number above three bits of wire type: 0x12 is field 2, delimited.
      const Shape::Field field = enter(tag >> 3);
      const std::string_view value = skip(tag & 7);
      if (field.inner && (tag & 7) == DELIMITED) Check(value, *field.inner).run();
    }
  }

 private:
  Shape::Field enter(uint64_t number) {
    // Numbers beyond the table pass, as do those in its gaps, since a default Field isn't single.
    if (number >= shape_.fields.size()) return {};
    const Shape::Field field = shape_.fields[number];
    if (field.single && seen_[number])
      refuse(shape_.type,
             "." + shape_.type.FindFieldByNumber(static_cast<int>(number))->name() + " cannot be set twice.");
    seen_[number] = true;
    return field;
  }

  std::string_view skip(uint64_t wireType) {
    switch (wireType) {
      case VARINT:
        return varint(), std::string_view();
      case FIXED64:
        return cut(8);
      case DELIMITED:
        return cut(varint());
      case FIXED32:
        return cut(4);
      default:
        refuse(shape_.type, " has a field of an unknown kind.");
    }
  }

  std::string_view cut(uint64_t length) {
    // Compared in 64 bits before anything is cut, so a huge length can't wrap around.
    if (length > rest_.size()) refuse(shape_.type, " breaks off.");
    const std::string_view value = rest_.substr(0, length);
    rest_.remove_prefix(length);
    return value;
  }

  uint64_t varint() {
    if (rest_.empty()) refuse(shape_.type, " breaks off.");
    const auto first = static_cast<unsigned char>(rest_.front());
    if (first >= 128) return longVarint();
    rest_.remove_prefix(1);
    return first;
  }

  uint64_t longVarint() {
    uint64_t number = 0;
    // Each byte brings 7 bits, lowest first: AC 02 gives 44 + (2 << 7) = 300. Ten bytes are enough
    // for 64 bits; a tenth that still asks for more is refused.
    for (size_t i = 0; i < rest_.size() && i < 10; ++i) {
      const auto byte = static_cast<unsigned char>(rest_[i]);
      number |= static_cast<uint64_t>(byte & 127) << (7 * i);
      if (byte < 128) return rest_.remove_prefix(i + 1), number;
    }
    refuse(shape_.type, " breaks off.");
  }

  std::string_view rest_;
  const Shape& shape_;
  std::bitset<MOST_FIELDS> seen_;
};

}  // namespace

void checkFields(std::string_view body, const Descriptor& type) { Check(body, shapeOf(type)).run(); }
