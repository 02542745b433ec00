// Hash values of text and files.
//
//   GetHashDefaultEncoding("abc", HashAlgorithmType::SHA256)    "ba7816bf…15ad"
#pragma once

#include "base/files.h"

namespace core {

enum class HashAlgorithmType { MD5 = 0, SHA1 = 1, SHA256 = 2, SHA384 = 3, SHA512 = 4 };

base::Bytes GetHash(std::span<const std::uint8_t> bytes, HashAlgorithmType type);

// Both return lower-case hexadecimal text. The first function hashes the text as UTF-8, the second one as
// UTF-16 with the lower byte first.
std::string GetHashDefaultEncoding(std::string_view text, HashAlgorithmType type);
std::string GetHashUnicodeEncoding(std::string_view text, HashAlgorithmType type);

// Returns the hash of each file in the folder, or std::nullopt in place of a file that can't be read. The
// whole result is std::nullopt if the folder can't be read.
std::optional<std::vector<std::optional<base::Bytes>>> GetHashAllFilesInDirectory(const base::Path& folder,
                                                                                  HashAlgorithmType type);
// Also returns false if one of the files can't be read.
bool CompareFilesByHash(const base::Path& first, const base::Path& second, HashAlgorithmType type);

// Returns text such as "0A1B2C3D". With `hasSpaces`, there is a space after every fourth byte.
std::string HashToString(std::span<const std::uint8_t> bytes, bool isLowerCase, bool hasSpaces);

}  // namespace core
