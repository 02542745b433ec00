#include "core/saves/hash_utils.h"

#include <openssl/md5.h>
#include <openssl/sha.h>

#include "base/text.h"

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wdeprecated-declarations"

namespace core {

namespace {
// Use the old interface of OpenSSL. The new one would add 2 ms and 2 MB to each launch.
template <class State>
base::Bytes CalculateHash(std::span<const std::uint8_t> bytes, std::size_t size, int (*initialise)(State*),
                          int (*update)(State*, const void*, std::size_t),
                          int (*finish)(unsigned char*, State*)) {
  State state;
  base::Bytes hash(size);
  initialise(&state);
  update(&state, bytes.data(), bytes.size());
  finish(hash.data(), &state);
  return hash;
}

std::optional<base::Bytes> HashFile(const base::Path& path, HashAlgorithmType type) {
  const auto bytes = base::ReadFile(path);
  return bytes ? std::optional(GetHash(*bytes, type)) : std::nullopt;
}
}  // namespace

base::Bytes GetHash(std::span<const std::uint8_t> bytes, HashAlgorithmType type) {
  switch (type) {
    case HashAlgorithmType::SHA1:
      return CalculateHash(bytes, SHA_DIGEST_LENGTH, SHA1_Init, SHA1_Update, SHA1_Final);
    case HashAlgorithmType::SHA256:
      return CalculateHash(bytes, SHA256_DIGEST_LENGTH, SHA256_Init, SHA256_Update, SHA256_Final);
    case HashAlgorithmType::SHA384:
      return CalculateHash(bytes, SHA384_DIGEST_LENGTH, SHA384_Init, SHA384_Update, SHA384_Final);
    case HashAlgorithmType::SHA512:
      return CalculateHash(bytes, SHA512_DIGEST_LENGTH, SHA512_Init, SHA512_Update, SHA512_Final);
    default:
      return CalculateHash(bytes, MD5_DIGEST_LENGTH, MD5_Init, MD5_Update, MD5_Final);
  }
}

std::string GetHashDefaultEncoding(std::string_view text, HashAlgorithmType type) {
  return HashToString(GetHash(base::AsBytes(text), type), true, false);
}

std::string GetHashUnicodeEncoding(std::string_view text, HashAlgorithmType type) {
  base::Bytes bytes;
  for (const char16_t unit : base::ToUtf16(text)) {
    bytes.push_back(static_cast<std::uint8_t>(unit));
    bytes.push_back(static_cast<std::uint8_t>(unit >> 8));
  }
  return HashToString(GetHash(bytes, type), true, false);
}

std::optional<std::vector<std::optional<base::Bytes>>> GetHashAllFilesInDirectory(const base::Path& folder,
                                                                                  HashAlgorithmType type) {
  std::error_code error;
  std::filesystem::directory_iterator entry(folder, error);
  if (error) return std::nullopt;
  std::vector<std::optional<base::Bytes>> hashes;
  for (; !error && entry != std::filesystem::directory_iterator(); entry.increment(error))
    if (base::FileExists(entry->path())) hashes.push_back(HashFile(entry->path(), type));
  return hashes;
}

bool CompareFilesByHash(const base::Path& first, const base::Path& second, HashAlgorithmType type) {
  const auto hash = HashFile(first, type);
  return hash && hash == HashFile(second, type);
}

std::string HashToString(std::span<const std::uint8_t> bytes, bool isLowerCase, bool hasSpaces) {
  constexpr std::size_t BytesPerGroup = 4;
  const std::string_view digits = isLowerCase ? "0123456789abcdef" : "0123456789ABCDEF";
  std::string text;
  for (std::size_t i = 0; i < bytes.size(); ++i) {
    text += digits[bytes[i] >> 4];
    text += digits[bytes[i] & 15];
    const bool isEndOfGroup = (i + 1) % BytesPerGroup == 0;
    if (hasSpaces && isEndOfGroup) text += ' ';
  }
  return text;
}

std::uint8_t CalculateChecksum(std::span<const std::uint8_t> bytes) {
  unsigned sum = 0;
  for (const std::uint8_t byte : bytes) sum += byte;
  return static_cast<std::uint8_t>(sum);
}

std::uint8_t CalculateChecksum(std::string_view text) {
  unsigned sum = 0;
  for (char32_t point : base::ToCodePoints(text))
    for (; point > 0; point >>= 8) sum += point & 255;
  return static_cast<std::uint8_t>(sum);
}

}  // namespace core

#pragma GCC diagnostic pop
