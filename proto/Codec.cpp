/*
 * Turns messages into frame bodies and back. encode serializes, filling in required int32 fields
 * that are unset, and zips the one type that travelsZipped names. decode makes an empty message
 * for the number, undoes the zip by the same test, checks the raw bytes for doubled fields and
 * then parses them.
 */
#include "proto/Codec.h"

#include <stdexcept>
#include <vector>

#include "proto/CheckFields.h"
#include "proto/Zip.h"
#include "proto/battle.pb.h"

using google::protobuf::FieldDescriptor;

namespace {

// The report of a long fight would not fit into a frame otherwise.
bool travelsZipped(const Message& message) {
  return message.GetDescriptor() == msg::BatReportResMsg::descriptor();
}

// A required number that nobody set goes out as 0. Anything else that is missing is a fault.
void fillNumbers(Message& message) {
  const auto& type = *message.GetDescriptor();
  const auto& values = *message.GetReflection();
  for (int i = 0; i < type.field_count(); ++i) {
    const FieldDescriptor* field = type.field(i);
    if (!field->is_required() || values.HasField(message, field)) continue;
    if (field->type() != FieldDescriptor::TYPE_INT32)
      throw std::runtime_error("Bad data format: " + type.name() + "." + field->name() + " is not set.");
    values.SetInt32(&message, field, 0);
  }
  // Holds only fields that are set, so an optional message that is absent is left out and nothing
  // is demanded of its fields.
  std::vector<const FieldDescriptor*> present;
  values.ListFields(message, &present);
  for (const FieldDescriptor* field : present) {
    if (field->type() != FieldDescriptor::TYPE_MESSAGE) continue;
    if (field->is_repeated())
      for (int i = 0; i < values.FieldSize(message, field); ++i)
        fillNumbers(*values.MutableRepeatedMessage(&message, field, i));
    else
      fillNumbers(*values.MutableMessage(&message, field));
  }
}

std::string write(const Message& message) {
  if (message.IsInitialized()) return message.SerializeAsString();
  // The caller's message is const, so the zeros go into a copy, made only when something required
  // is missing.
  const std::unique_ptr<Message> whole(message.New());
  whole->CopyFrom(message);
  fillNumbers(*whole);
  return whole->SerializeAsString();
}

void read(std::string_view body, Message& message) {
  // This has to see the bytes first: after parsing, a doubled field looks like a single one.
  // ParsePartialFromArray doesn't ask for required fields.
  checkFields(body, *message.GetDescriptor());
  if (!message.ParsePartialFromArray(body.data(), static_cast<int>(body.size())))
    throw std::runtime_error("Bad data format: " + message.GetDescriptor()->name() + " can't be read.");
}

}  // namespace

std::string encode(const Message& message) {
  return travelsZipped(message) ? zip(write(message)) : write(message);
}

std::unique_ptr<Message> decode(int id, std::string_view body) {
  std::unique_ptr<Message> message = newMessage(id);
  if (!message) return nullptr;
  if (travelsZipped(*message))
    read(unzip(body), *message);
  else
    read(body, *message);
  return message;
}
