#include "core/saves/file_data_provider.h"

#include <stdexcept>

#include "base/gzip.h"
#include "base/runtime.h"

namespace core {

FileBinaryDataProvider::FileBinaryDataProvider(const ApplicationFolders& folders, FileDataType type,
                                               std::string_view subfolder)
    : _path(GetPathForDataType(folders, type) / subfolder) {}

base::Path FileBinaryDataProvider::GetPathForDataType(const ApplicationFolders& folders, FileDataType type) {
  switch (type) {
    case FileDataType::GameSave:
      return folders.SaveDirectory();
    case FileDataType::GameContent:
      return folders.GameResources();
    case FileDataType::OpsSave:
      return folders.OpsSaveDirectory();
    case FileDataType::OpsContent:
      return folders.OpsResources();
  }
  throw std::invalid_argument("There is no save path for type: " + std::to_string(static_cast<int>(type)));
}

std::optional<base::Bytes> FileBinaryDataProvider::GetData(std::string_view key) const {
  const auto path = GetSaveKey(key);
  return path ? base::ReadFile(*path) : std::nullopt;
}

bool FileBinaryDataProvider::SaveData(std::string_view key, std::span<const std::uint8_t> bytes) const {
  const auto path = GetSaveKey(key);
  return path && base::WriteFileSafely(*path, bytes);
}

bool FileBinaryDataProvider::RemoveData(std::string_view key) const {
  const auto path = GetSaveKey(key);
  return path && base::DeleteFile(*path);
}

FileCoding FileCoding::Plain() {
  const auto copy = [](std::span<const std::uint8_t> bytes) {
    return base::Bytes(bytes.begin(), bytes.end());
  };
  return {copy, copy};
}

FileCoding FileCoding::Gzip() {
  return {base::Compress, [](std::span<const std::uint8_t> bytes) { return base::Decompress(bytes); }};
}

FileCoding FileCoding::Encrypted(const ICryptoProvider& crypto) {
  return {[&crypto](std::span<const std::uint8_t> bytes) { return crypto.EncryptBytes(bytes); },
          [&crypto](std::span<const std::uint8_t> bytes) { return crypto.DecryptBytes(bytes); }};
}

FileDataProvider::FileDataProvider(base::Path folder, FileCoding coding, std::string extension)
    : _folder(std::move(folder)), _coding(std::move(coding)), _extension(std::move(extension)) {
  if (_folder.empty()) throw std::invalid_argument("prepath");
}

std::optional<base::Path> FileDataProvider::GetFilePath(std::string_view key) const {
  const std::string name(key);
  return base::JoinPathSafely(_folder, _extension.empty() ? name : name + "." + _extension);
}

void FileDataProvider::Delete(std::string_view key) {
  if (const auto path = GetFilePath(key)) base::DeleteFile(*path);
}

void FileDataProvider::DeleteAll() {
  std::error_code error;
  std::vector<base::Path> files;
  for (std::filesystem::directory_iterator entry(_folder, error), end; !error && entry != end;
       entry.increment(error))
    if (base::FileExists(entry->path())) files.push_back(entry->path());
  for (const base::Path& file : files) base::DeleteFile(file);
}

bool FileDataProvider::HasKey(std::string_view key) const {
  const auto path = GetFilePath(key);
  return path && base::FileExists(*path);
}

void FileDataProvider::WriteText(std::string_view key, std::string text) {
  if (_isReadOnly) return;
  const auto path = GetFilePath(key);
  const base::Bytes bytes = text.empty() ? base::Bytes() : _coding.encode(base::AsBytes(text));
  const bool isWritten = path && base::WriteFileSafely(*path, bytes);
  if (!isWritten) base::LogError("FileDataProvider", "cannot write " + std::string(key));
}

std::optional<std::string> FileDataProvider::ReadText(std::string_view key) const {
  const auto path = GetFilePath(key);
  const auto stored = path ? base::ReadFile(*path) : std::nullopt;
  if (!stored || stored->empty()) return std::nullopt;
  const auto bytes = _coding.decode(*stored);
  if (bytes) return std::string(base::AsText(*bytes));
  base::LogError("FileDataProvider", "cannot read " + std::string(key));
  return std::nullopt;
}

void EncryptedPrefsDataProvider::WriteText(std::string_view key, std::string text) {
  _preferences.SetText(_crypto.GetEncryptedString(key),
                       text.empty() ? text : _crypto.GetEncryptedString(text));
}

std::optional<std::string> EncryptedPrefsDataProvider::ReadText(std::string_view key) const {
  const auto stored = _preferences.GetText(_crypto.GetEncryptedString(key));
  return stored && !stored->empty() ? _crypto.GetDecryptedString(*stored) : stored;
}

}  // namespace core
