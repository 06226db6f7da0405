/*
 * Fills in the fields a protobuf message requires by walking its descriptor through reflection,
 * going down into nested messages as well. What a test has set is kept, and completed works on its
 * own copy, so the caller's message stays as it was.
 */
#pragma once

#include "proto/Messages.h"

// A message as a server sends it: of what has to be there, all that a test says nothing of is 0 or empty.
inline void complete(Message& message) {
  using Field = google::protobuf::FieldDescriptor;
  const auto& has = *message.GetReflection();
  for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
    const Field* field = message.GetDescriptor()->field(i);
    if (field->cpp_type() == Field::CPPTYPE_MESSAGE) {
      for (int each = 0; field->is_repeated() && each < has.FieldSize(message, field); ++each)
        complete(*has.MutableRepeatedMessage(&message, field, each));
      // MutableMessage creates what is not there yet. That is wanted for a required part, while an
      // optional one is entered only if the test has set it.
      if (!field->is_repeated() && (field->is_required() || has.HasField(message, field)))
        complete(*has.MutableMessage(&message, field));
      continue;
    }
    if (!field->is_required() || has.HasField(message, field)) continue;
    if (field->cpp_type() == Field::CPPTYPE_INT32) has.SetInt32(&message, field, 0);
    if (field->cpp_type() == Field::CPPTYPE_INT64) has.SetInt64(&message, field, 0);
    if (field->cpp_type() == Field::CPPTYPE_DOUBLE) has.SetDouble(&message, field, 0);
    if (field->cpp_type() == Field::CPPTYPE_STRING) has.SetString(&message, field, "");
  }
}

template <class Whole>
Whole completed(Whole message) {
  complete(message);
  return message;
}
