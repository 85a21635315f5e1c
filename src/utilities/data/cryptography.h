#pragma once
#include <string>
#include <vector>

// Bytes are held in std::string. Failures throw CipherFailure.
namespace CryptographyUtilities {

// AES in CBC mode; a key of 16, 24 or 32 bytes and a vector of 16.
std::string EncryptStringToBytes(const std::string& plainText, const std::string& key,
                                 const std::string& iv);
std::string DecryptStringFromBytes(const std::string& cipherText, const std::string& key,
                                   const std::string& iv);

// Of all messages joined, in lower-case hexadecimal digits.
std::string ComputeHmacSha256Hash(const std::string& secret,
                                  const std::vector<std::string>& messages);

std::string RandomBytes(int count);  // fit for keys

}  // namespace CryptographyUtilities

namespace Md5_C {
std::string Md5Sum(const std::string& strToEncrypt);  // 32 lower-case hexadecimal digits
}

std::string BytesToHex(const std::string& bytes);
