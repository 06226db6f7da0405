/*
 * Percent-encodes text byte by byte and signs a question with an MD5 over its joined fields.
 */
#include "proto/Support.h"

#include "proto/Md5.h"

std::string encodeURI(std::string_view text) {
  constexpr std::string_view LEFT =
      "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789;/?:@&=+$,#-_.!~*'()";
  constexpr auto DIGITS = "0123456789ABCDEF";
  std::string encoded;
  for (const char letter : text) {
    // As a signed char, a byte from 0x80 up would index before DIGITS. 0xE4 becomes %E4.
    const auto byte = static_cast<unsigned char>(letter);
    if (LEFT.find(letter) == LEFT.npos)
      encoded.append({'%', DIGITS[byte >> 4], DIGITS[byte & 0xF]});
    else
      encoded += letter;
  }
  return encoded;
}

// The order of the fields is part of the signature. A field that is absent counts as empty.
std::string signatureOf(std::map<std::string, std::string> question, std::string_view salt) {
  return md5(encodeURI(question["name"]) + question["uid"] + question["sid"] + question["type"] +
             encodeURI(question["content"]) + question["t"] + question["pf"] + std::string(salt));
}
