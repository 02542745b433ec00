// Calculates hashes of text, bytes and files.
//
//   GetHashDefaultEncoding("abc", HashAlgorithmType::SHA256)    "ba7816bf…15ad"
#pragma once

#include "base/files.h"

namespace core {

enum class HashAlgorithmType { MD5 = 0, SHA1 = 1, SHA256 = 2, SHA384 = 3, SHA512 = 4 };

base::Bytes GetHash(std::span<const std::uint8_t> bytes, HashAlgorithmType type);

// Return lower-case hexadecimal text. GetHashDefaultEncoding() hashes the text as UTF-8, and
// GetHashUnicodeEncoding() as little-endian UTF-16.
std::string GetHashDefaultEncoding(std::string_view text, HashAlgorithmType type);
std::string GetHashUnicodeEncoding(std::string_view text, HashAlgorithmType type);

// Returns the hash of each file in the folder. std::nullopt stands for a file or folder that can't be read.
std::optional<std::vector<std::optional<base::Bytes>>> GetHashAllFilesInDirectory(const base::Path& folder,
                                                                                  HashAlgorithmType type);
// Returns whether both files have the same hash. Returns false if one of them can't be read.
bool CompareFilesByHash(const base::Path& first, const base::Path& second, HashAlgorithmType type);

// Returns text such as "0A1B2C3D". With `hasSpaces`, there is a space after every fourth byte.
std::string HashToString(std::span<const std::uint8_t> bytes, bool isLowerCase, bool hasSpaces);

// Returns the sum of all bytes modulo 256. Text is converted to UTF-32 first.
std::uint8_t CalculateChecksum(std::span<const std::uint8_t> bytes);
std::uint8_t CalculateChecksum(std::string_view text);

}  // namespace core
