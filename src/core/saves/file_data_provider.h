// Stores values or bytes in files, one for each key. A key can contain subfolders, but keys that leave the
// storage folder are rejected.
//
//   FileBinaryDataProvider cache(folders, FileDataType::OpsContent, "cached");
//   if (auto bytes = cache.GetData("pictures/cup.png")) …
#pragma once

#include <functional>

#include "core/saves/application_folders.h"
#include "core/saves/crypto_provider.h"
#include "core/saves/data_provider.h"

namespace core {

enum class FileDataType { GameSave = 0, GameContent = 1, OpsSave = 2, OpsContent = 3 };

// Threads can use the same object at the same time, as long as their keys are different.
class FileBinaryDataProvider {
 public:
  FileBinaryDataProvider(const ApplicationFolders& folders, FileDataType type, std::string_view subfolder);

  std::optional<base::Bytes> GetData(std::string_view key) const;
  bool SaveData(std::string_view key, std::span<const std::uint8_t> bytes) const;
  bool RemoveData(std::string_view key) const;  // also true if the file doesn't exist
  std::optional<base::Path> GetSaveKey(std::string_view key) const {
    return base::JoinPathSafely(_path, key);
  }

  static base::Path GetPathForDataType(const ApplicationFolders& folders, FileDataType type);

 private:
  base::Path _path;
};

// Converts the content of a file when it is written and read, for example by compressing it. `decode` returns
// std::nullopt for damaged bytes.
struct FileCoding {
  std::function<base::Bytes(std::span<const std::uint8_t>)> encode;
  std::function<std::optional<base::Bytes>(std::span<const std::uint8_t>)> decode;

  static FileCoding Plain();
  static FileCoding Gzip();
  // `crypto` must outlive the returned object.
  static FileCoding Encrypted(const ICryptoProvider& crypto);
};

// Stores each value in a separate file, called "KEY" or "KEY.EXTENSION". The text format is the same as in
// the preferences.
class FileDataProvider final : public IDataProvider {
 public:
  explicit FileDataProvider(base::Path folder, FileCoding coding = FileCoding::Plain(),
                            std::string extension = {});

  void Delete(std::string_view key) override;
  void DeleteAll() override;  // doesn't delete subfolders and their files
  bool HasKey(std::string_view key) const override;
  void ForceSave() override {}
  // Makes this object ignore all new values. Call this for a folder that was installed with the game.
  void MakeReadOnly() { _isReadOnly = true; }

  // Write and read a single file in any folder, with the same encoding as this object's other files.
  template <class T>
  void SetValueByFullPath(const base::Path& file, const T& value) const {
    FileDataProvider(file.parent_path(), _coding).SetValue(file.filename().string(), value);
  }
  template <class T>
  T GetValueByFullPath(const base::Path& file, T byDefault = {}) const {
    return FileDataProvider(file.parent_path(), _coding)
        .GetValue(file.filename().string(), std::move(byDefault));
  }

 private:
  void WriteText(std::string_view key, std::string text) override;
  std::optional<std::string> ReadText(std::string_view key) const override;
  std::optional<base::Path> GetFilePath(std::string_view key) const;

  base::Path _folder;
  FileCoding _coding;
  std::string _extension;
  bool _isReadOnly = false;
};

// Stores values in the preferences, with encrypted keys and values.
class EncryptedPrefsDataProvider final : public IDataProvider {
 public:
  EncryptedPrefsDataProvider(IPreferences& preferences, const ICryptoProvider& crypto)
      : _preferences(preferences), _crypto(crypto) {}

  void Delete(std::string_view key) override { _preferences.Delete(_crypto.GetEncryptedString(key)); }
  void DeleteAll() override { _preferences.DeleteAll(); }
  bool HasKey(std::string_view key) const override {
    return _preferences.Has(_crypto.GetEncryptedString(key));
  }
  void ForceSave() override { _preferences.Flush(); }

 private:
  void WriteText(std::string_view key, std::string text) override;
  std::optional<std::string> ReadText(std::string_view key) const override;

  IPreferences& _preferences;
  const ICryptoProvider& _crypto;
};

}  // namespace core
