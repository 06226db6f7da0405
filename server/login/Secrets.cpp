/*
 * Makes the keys and seals that accounts are checked with, on top of OpenSSL. A key is 32 random
 * bytes in hexadecimal, and its fingerprint is their text's SHA-256. A seal is the salt's 32
 * digits followed by 64 digits of scrypt, so opens can cut the salt off and repeat the work.
 */
#include "server/login/Secrets.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>
#include <span>
#include <stdexcept>

namespace {

constexpr size_t SALT_DIGITS = 32;

void must(bool done) {
  if (!done) throw std::runtime_error("OpenSSL cannot do its work");
}

std::string hexadecimal(std::span<const unsigned char> bytes) {
  constexpr auto DIGITS = "0123456789abcdef";
  std::string text;
  // Two digits a byte, the high half first: 175 gives "af".
  for (unsigned char byte : bytes) (text += DIGITS[byte >> 4]) += DIGITS[byte & 15];
  return text;
}

template <size_t Size>
std::string random() {
  std::array<unsigned char, Size> bytes;
  must(RAND_bytes(bytes.data(), Size) == 1);
  return hexadecimal(bytes);
}

std::string sha256(std::string_view text) {
  std::array<unsigned char, EVP_MAX_MD_SIZE> bytes;
  unsigned size = 0;
  must(EVP_Digest(text.data(), text.size(), bytes.data(), &size, EVP_sha256(), nullptr) == 1);
  return hexadecimal(std::span(bytes).first(size));
}

// 32 MB and about a tenth of a second for each guess.
std::string scrypt(std::string_view password, std::string_view salt) {
  // scrypt needs 128 * ROUNDS * BLOCKS bytes, here 32 MB; above MEMORY it would fail. A seal
  // doesn't record these numbers, so changing them makes the existing seals useless.
  constexpr uint64_t ROUNDS = 1 << 15, BLOCKS = 8, LANES = 1, MEMORY = 64 << 20;
  std::array<unsigned char, 32> bytes;
  must(EVP_PBE_scrypt(password.data(), password.size(), reinterpret_cast<const unsigned char*>(salt.data()),
                      salt.size(), ROUNDS, BLOCKS, LANES, MEMORY, bytes.data(), bytes.size()) == 1);
  return hexadecimal(bytes);
}

bool same(std::string_view one, std::string_view other) {
  // The comparison takes equally long wherever the first difference lies.
  return one.size() == other.size() && CRYPTO_memcmp(one.data(), other.data(), one.size()) == 0;
}

}  // namespace

std::string newKey() { return random<32>(); }

std::string fingerprint(std::string_view key) { return sha256(key); }

std::string sealPassword(std::string_view password) {
  // Two digits a byte, so half as many bytes. scrypt gets the digits as they are, not the bytes,
  // here and in opens.
  std::string salt = random<SALT_DIGITS / 2>();
  return salt + scrypt(password, salt);
}

// A salt with nothing after it: opens does the full work, then finds 64 digits against none.
std::string sealOfNobody() { return std::string(SALT_DIGITS, '0'); }

bool opens(std::string_view password, std::string_view seal) {
  if (seal.size() < SALT_DIGITS) return false;
  std::string_view salt = seal.substr(0, SALT_DIGITS);
  return same(scrypt(password, salt), seal.substr(SALT_DIGITS));
}
