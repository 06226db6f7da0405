#pragma once

#include <google/protobuf/descriptor.h>

#include <string_view>

// The library lets the last of two values win. Here a field that comes twice, and is no list, throws.
void checkFields(std::string_view body, const google::protobuf::Descriptor& type);
