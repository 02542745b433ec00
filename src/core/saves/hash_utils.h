// Digests of texts and files.
//
//   GetHashDefaultEncoding("abc", HashAlgorithmType::SHA256)    "ba7816bf…15ad"
#pragma once

#include "base/files.h"

namespace core {

enum class HashAlgorithmType { MD5 = 0, SHA1 = 1, SHA256 = 2, SHA384 = 3, SHA512 = 4 };

base::Bytes GetHash(std::span<const std::uint8_t> bytes, HashAlgorithmType type);

// As lower-case hexadecimal text, of the text as UTF-8 or as UTF-16 (lower byte first).
std::string GetHashDefaultEncoding(std::string_view text, HashAlgorithmType type);
std::string GetHashUnicodeEncoding(std::string_view text, HashAlgorithmType type);

// One digest for each file, none for a file that cannot be read; nothing at all without the folder.
std::optional<std::vector<std::optional<base::Bytes>>> GetHashAllFilesInDirectory(const base::Path& folder,
                                                                                  HashAlgorithmType type);
// False as well when one of them cannot be read.
bool CompareFilesByHash(const base::Path& first, const base::Path& second, HashAlgorithmType type);

// "0A1B2C3D": with spaces, one after every fourth byte.
std::string HashToString(std::span<const std::uint8_t> bytes, bool isLowerCase, bool hasSpaces);

}  // namespace core
