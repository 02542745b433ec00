// Stores values or bytes in files, one for each key. A key can contain subfolders. It may come from outside
// the game, so a key that leaves the folder is rejected.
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

// Has no state that changes. So several threads can use it at the same time, if their keys are different.
class FileBinaryDataProvider {
 public:
  FileBinaryDataProvider(const ApplicationFolders& folders, FileDataType type, std::string_view subfolder);

  std::optional<base::Bytes> GetData(std::string_view key) const;
  bool SaveData(std::string_view key, std::span<const std::uint8_t> bytes) const;
  bool RemoveData(std::string_view key) const;  // also true if the file doesn't exist
  std::optional<base::Path> GetSaveKey(std::string_view key) const { return base::InsideFolder(_path, key); }

  static base::Path GetPathForDataType(const ApplicationFolders& folders, FileDataType type);

 private:
  base::Path _path;
};

// How the bytes are converted when they are written and read. `decode` returns std::nullopt if they are
// damaged.
struct FileCoding {
  std::function<base::Bytes(std::span<const std::uint8_t>)> encode;
  std::function<std::optional<base::Bytes>(std::span<const std::uint8_t>)> decode;

  static FileCoding Plain();
  static FileCoding Gzip();
  // `crypto` must exist as long as the result.
  static FileCoding Encrypted(const ICryptoProvider& crypto);
};

// Stores values in the same form as the preferences, but each in a file called "KEY" or "KEY.EXTENSION".
class FileDataProvider final : public IDataProvider {
 public:
  explicit FileDataProvider(base::Path folder, FileCoding coding = FileCoding::Plain(),
                            std::string extension = {});

  void Delete(std::string_view key) override;
  void DeleteAll() override;  // only files directly in the folder, not in subfolders
  bool HasKey(std::string_view key) const override;
  void ForceSave() override {}
  // Call this for a folder that was installed with the game. Afterwards, no values are written.
  void MakeReadOnly() { _isReadOnly = true; }

  // These functions read and write a file in any folder, with the same conversion as for the files of the
  // keys.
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
  std::optional<base::Path> PathOf(std::string_view key) const;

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
