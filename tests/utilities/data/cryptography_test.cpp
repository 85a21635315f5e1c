/*
 * Runs the cipher, hash and hex functions against published results, then decrypts what was just
 * encrypted and compares it with the text, and last feeds in keys, ivs and bytes that must raise
 * CipherFailure. The last two tests share one fixed key of 32 bytes and one iv of 16.
 */
#include "utilities/data/cryptography.h"

#include <gtest/gtest.h>

#include "engine/core/errors.h"

using namespace CryptographyUtilities;

namespace {
const std::string key(32, 'k');
const std::string iv(16, 'v');
}  // namespace

TEST(Cryptography, MatchesPublishedVectors) {
  // FIPS 197 key and SP 800-38A, CBC-AES256, first block
  const std::string knownKey =
      "\x60\x3d\xeb\x10\x15\xca\x71\xbe\x2b\x73\xae\xf0\x85\x7d\x77\x81"
      "\x1f\x35\x2c\x07\x3b\x61\x08\xd7\x2d\x98\x10\xa3\x09\x14\xdf\xf4";
  std::string knownIv;
  for (char i = 0; i < 16; ++i) knownIv += i;
  const std::string text = "\x6b\xc1\xbe\xe2\x2e\x40\x9f\x96\xe9\x3d\x7e\x11\x73\x93\x17\x2a";
  // The text fills one block, so padding adds a second one that the published vector lacks. The
  // first 32 hex digits are the 16 bytes that can be compared.
  EXPECT_EQ(BytesToHex(EncryptStringToBytes(text, knownKey, knownIv)).substr(0, 32),
            "f58c4c04d6e5f1ba779eabfb5f7bfbd6");
  EXPECT_EQ(ComputeHmacSha256Hash("Jefe", {"what do ya want ", "", "for nothing?"}),
            "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
  EXPECT_EQ(Md5_C::Md5Sum("message digest"), "f96b697d7cb7938d525a2f31aaf161d0");
  EXPECT_EQ(Md5_C::Md5Sum(""), "d41d8cd98f00b204e9800998ecf8427e");
}

TEST(Cryptography, TextsComeBack) {
  for (const std::string text : {"", "16 bytes exactly", "Zúsānlǐ 足三里"}) {
    const auto bytes = EncryptStringToBytes(text, key, iv);
    // Padding adds 1 to 16 bytes: an empty text gives 16 bytes, and one of 16 gives 32.
    EXPECT_EQ(bytes.size(), (text.size() / 16 + 1) * 16);
    EXPECT_EQ(DecryptStringFromBytes(bytes, key, iv), text);
  }
}

TEST(Cryptography, WrongInputThrows) {
  const auto bytes = EncryptStringToBytes("text", key, iv);
  EXPECT_THROW(DecryptStringFromBytes(bytes, std::string(32, 'x'), iv), CipherFailure);
  // Without its first byte the input has 15 bytes, which is no whole number of blocks.
  EXPECT_THROW(DecryptStringFromBytes(bytes.substr(1), key, iv), CipherFailure);
  EXPECT_THROW(DecryptStringFromBytes("", key, iv), CipherFailure);
  EXPECT_THROW(EncryptStringToBytes("text", "short", iv), CipherFailure);
  EXPECT_THROW(EncryptStringToBytes("text", key, "short"), CipherFailure);
}
