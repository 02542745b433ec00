#include "core/saves/hash_utils.h"

#include <openssl/evp.h>

#include <array>

#include "base/text.h"

namespace core {

namespace {
const EVP_MD* DigestOf(HashAlgorithmType type) {
  switch (type) {
    case HashAlgorithmType::SHA1:
      return EVP_sha1();
    case HashAlgorithmType::SHA256:
      return EVP_sha256();
    case HashAlgorithmType::SHA384:
      return EVP_sha384();
    case HashAlgorithmType::SHA512:
      return EVP_sha512();
    default:
      return EVP_md5();
  }
}

std::optional<base::Bytes> GetHashOfFile(const base::Path& path, HashAlgorithmType type) {
  const auto bytes = base::ReadFile(path);
  return bytes ? std::optional(GetHash(*bytes, type)) : std::nullopt;
}
}  // namespace

base::Bytes GetHash(std::span<const std::uint8_t> bytes, HashAlgorithmType type) {
  base::Bytes digest(EVP_MAX_MD_SIZE);
  unsigned size = 0;
  if (EVP_Digest(bytes.data(), bytes.size(), digest.data(), &size, DigestOf(type), nullptr) != 1)
    throw std::runtime_error("digest is not available");
  digest.resize(size);
  return digest;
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
  std::vector<std::optional<base::Bytes>> digests;
  for (; !error && entry != std::filesystem::directory_iterator(); entry.increment(error))
    if (base::FileExists(entry->path())) digests.push_back(GetHashOfFile(entry->path(), type));
  return digests;
}

bool CompareFilesByHash(const base::Path& first, const base::Path& second, HashAlgorithmType type) {
  const auto digest = GetHashOfFile(first, type);
  return digest && digest == GetHashOfFile(second, type);
}

std::string HashToString(std::span<const std::uint8_t> bytes, bool isLowerCase, bool hasSpaces) {
  const std::string_view digits = isLowerCase ? "0123456789abcdef" : "0123456789ABCDEF";
  std::string text;
  for (std::size_t i = 0; i < bytes.size(); ++i) {
    text += digits[bytes[i] >> 4];
    text += digits[bytes[i] & 15];
    if (hasSpaces && i % 4 == 3) text += ' ';
  }
  return text;
}

}  // namespace core
