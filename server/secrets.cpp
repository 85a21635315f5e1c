/*
 * Makes random texts, hashes and signatures with OpenSSL, and compares them. Failures of the
 * random source, scrypt or HMAC throw, so no caller goes on with a half-made value.
 */
#include "server/secrets.h"

#include <array>
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>
#include <openssl/sha.h>
#include <sstream>
#include <stdexcept>

namespace server {
namespace {

using Digest = std::array<unsigned char, 32>;

const unsigned char* BytesOf(const std::string& text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}

std::string Hex(const Digest& digest) {
  std::string text;
  for (const unsigned char byte : digest) {
    for (const int half : {byte >> 4, byte & 15}) text += "0123456789abcdef"[half];
  }
  return text;
}

// The result carries cost and salt, so that IsPassword can repeat the work. Block size and passes
// aren't in it: changing them would make every stored hash fail.
std::string Scrypt(const std::string& password, std::uint64_t cost, const std::string& salt) {
  constexpr std::uint64_t blockSize = 8, passes = 3, mostMemory = 256 << 20;
  Digest key;
  if (!EVP_PBE_scrypt(password.data(), password.size(), BytesOf(salt), salt.size(), cost, blockSize,
                      passes, mostMemory, key.data(), key.size())) {
    throw std::runtime_error("a password could not be hashed");
  }
  return "scrypt " + std::to_string(cost) + " " + salt + " " + Hex(key);
}

}  // namespace

std::string RandomText(size_t length) {
  constexpr std::string_view signs =
      "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
  std::string text;
  while (text.size() < length) {
    unsigned char byte = 0;
    if (RAND_bytes(&byte, 1) != 1) throw std::runtime_error("there are no random numbers");
    // Values 62 and 63 have no sign and are drawn again. Taking the byte modulo 62 would favour
    // the first eight signs.
    if (byte % 64u < signs.size()) text += signs[byte % 64];
  }
  return text;
}

std::string NewToken() { return RandomText(43); }  // 256 bits

std::string HashToken(const std::string& token) {
  Digest digest;
  SHA256(BytesOf(token), token.size(), digest.data());
  return Hex(digest);
}

std::string Sign(const std::string& secret, const std::string& message) {
  Digest digest;
  if (!HMAC(EVP_sha256(), secret.data(), static_cast<int>(secret.size()), BytesOf(message),
            message.size(), digest.data(), nullptr)) {
    throw std::runtime_error("a signature could not be made");
  }
  return Hex(digest);
}

// The time taken doesn't tell where the texts differ, though it may tell that their lengths do.
bool AreSame(const std::string& a, const std::string& b) {
  return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

// Cost 2 is the least that scrypt accepts; 1 << 15 takes about 32 MB for the hash.
std::string HashPassword(const std::string& password, bool cheaply) {
  return Scrypt(password, cheaply ? 2 : 1 << 15, RandomText(22));
}

// A text without a valid cost makes Scrypt throw, rather than giving false.
bool IsPassword(const std::string& password, const std::string& hash) {
  std::string kind, salt;
  std::uint64_t cost = 0;
  std::istringstream(hash) >> kind >> cost >> salt;
  return AreSame(Scrypt(password, cost, salt), hash);
}

}  // namespace server
