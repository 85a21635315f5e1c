/*
 * Encrypts and decrypts with AES, signs messages, takes MD5 digests and draws random bytes, all
 * through OpenSSL. Both directions of the cipher share one helper, and a step that fails throws
 * instead of giving partial output. Signatures and digests come out as hexadecimal digits,
 * ciphertext and random bytes raw.
 */
#include "utilities/data/cryptography.h"

#include <fmt/format.h>
#include <memory>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>

#include "engine/core/errors.h"
#include "utilities/text/text.h"

namespace {

const unsigned char* BytesOf(const std::string& text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}

// OpenSSL gets only a pointer to the key and reads as many bytes as the cipher wants, so the
// length must pick the cipher and no other length may pass.
const EVP_CIPHER* CipherFor(const std::string& key) {
  switch (key.size()) {
    case 16:
      return EVP_aes_128_cbc();
    case 24:
      return EVP_aes_192_cbc();
    case 32:
      return EVP_aes_256_cbc();
    default:
      throw CipherFailure("a key of " + std::to_string(key.size()) + " bytes can't be used");
  }
}

std::string Run(const std::string& input, const std::string& key, const std::string& iv,
                bool encrypt) {
  if (iv.size() != 16) throw CipherFailure("the initialisation vector needs 16 bytes");
  const auto* cipher = CipherFor(key);
  const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(),
                                                                           EVP_CIPHER_CTX_free);
  // Padding adds 1 to 16 bytes: 5 bytes become 16, and 16 become 32. The resize below cuts off
  // what wasn't written.
  std::string output(input.size() + 16, '\0');
  auto* start = reinterpret_cast<unsigned char*>(output.data());
  int length = 0;
  int rest = 0;
  // Final writes behind what Update wrote, hence start + length. When decrypting, it fails if the
  // padding is malformed or the input is no multiple of 16 bytes.
  const bool worked =
      EVP_CipherInit_ex(context.get(), cipher, nullptr, BytesOf(key), BytesOf(iv), encrypt) == 1 &&
      EVP_CipherUpdate(context.get(), start, &length, BytesOf(input),
                       static_cast<int>(input.size())) == 1 &&
      EVP_CipherFinal_ex(context.get(), start + length, &rest) == 1;
  if (!worked) throw CipherFailure("the bytes don't fit the key");
  output.resize(static_cast<size_t>(length + rest));
  return output;
}

}  // namespace

std::string CryptographyUtilities::EncryptStringToBytes(const std::string& plainText,
                                                        const std::string& key,
                                                        const std::string& iv) {
  return Run(plainText, key, iv, true);
}

std::string CryptographyUtilities::DecryptStringFromBytes(const std::string& cipherText,
                                                          const std::string& key,
                                                          const std::string& iv) {
  auto text = Run(cipherText, key, iv, false);
  // A UTF-8 byte order mark would otherwise stay as three unseen bytes before the text.
  if (text.starts_with("\xEF\xBB\xBF")) text.erase(0, 3);
  return text;
}

std::string CryptographyUtilities::ComputeHmacSha256Hash(const std::string& secret,
                                                         const std::vector<std::string>& messages) {
  const auto message = Join(messages, "");
  std::string digest(32, '\0');
  if (!HMAC(EVP_sha256(), secret.data(), static_cast<int>(secret.size()), BytesOf(message),
            message.size(), reinterpret_cast<unsigned char*>(digest.data()), nullptr)) {
    throw CipherFailure("can't compute a signature");
  }
  return BytesToHex(digest);
}

std::string CryptographyUtilities::RandomBytes(int count) {
  std::string bytes(static_cast<size_t>(count), '\0');
  // The buffer holds zeros until this succeeds, so a failure must not return it.
  if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), count) != 1) {
    throw CipherFailure("the system gives no random numbers");
  }
  return bytes;
}

std::string Md5_C::Md5Sum(const std::string& strToEncrypt) {
  std::string digest(16, '\0');
  if (EVP_Digest(strToEncrypt.data(), strToEncrypt.size(),
                 reinterpret_cast<unsigned char*>(digest.data()), nullptr, EVP_md5(),
                 nullptr) != 1) {
    throw CipherFailure("can't compute a digest");
  }
  return BytesToHex(digest);
}

std::string BytesToHex(const std::string& bytes) {
  std::string digits;
  // Two digits for each byte, so 0x0A gives "0a". The cast keeps bytes from 0x80 on from counting
  // as negative where char is signed.
  for (const char byte : bytes) digits += fmt::format("{:02x}", static_cast<unsigned char>(byte));
  return digits;
}
