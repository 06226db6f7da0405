/*
 * Hashes the text with OpenSSL and writes each byte as two lowercase digits, high half first: 0xA7
 * becomes a7.
 */
#include "proto/Md5.h"

#include <openssl/evp.h>

std::string md5(std::string_view text) {
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned length = 0;
  EVP_Digest(text.data(), text.size(), digest, &length, EVP_md5(), nullptr);
  std::string digits;
  for (unsigned i = 0; i < length; ++i) {
    digits += "0123456789abcdef"[digest[i] >> 4];
    digits += "0123456789abcdef"[digest[i] & 15];
  }
  return digits;
}
