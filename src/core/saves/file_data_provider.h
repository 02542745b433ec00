// Values and bytes in files of their own, one for each key. Keys may name subfolders, and may come from
// outside: one that leaves its folder is refused.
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

// Holds nothing that changes: different keys may be used from several threads.
class FileBinaryDataProvider {
 public:
  FileBinaryDataProvider(const ApplicationFolders& folders, FileDataType type, std::string_view subfolder);

  std::optional<base::Bytes> GetData(std::string_view key) const;
  bool SaveData(std::string_view key, std::span<const std::uint8_t> bytes) const;
  bool RemoveData(std::string_view key) const;  // true as well when there was none
  std::optional<base::Path> GetSaveKey(std::string_view key) const { return base::InsideFolder(_path, key); }

  static base::Path GetPathForDataType(const ApplicationFolders& folders, FileDataType type);

 private:
  base::Path _path;
};

// What is done to the bytes when they are written and read; none means that they are damaged.
struct FileCoding {
  std::function<base::Bytes(std::span<const std::uint8_t>)> encode;
  std::function<std::optional<base::Bytes>(std::span<const std::uint8_t>)> decode;

  static FileCoding Plain();
  static FileCoding Gzip();
  static FileCoding Encrypted(const ICryptoProvider& crypto);  // which must outlive it
};

// The same values as in the preferences, each in a file "KEY" or "KEY.EXTENSION".
class FileDataProvider final : public IDataProvider {
 public:
  explicit FileDataProvider(base::Path folder, FileCoding coding = FileCoding::Plain(),
                            std::string extension = {});

  void Delete(std::string_view key) override;
  void DeleteAll() override;  // the files of the folder, not its subfolders
  bool HasKey(std::string_view key) const override;
  void ForceSave() override {}
  // For a folder that came with the game: nothing is written there.
  void MakeReadOnly() { _isReadOnly = true; }

  // In a file anywhere, coded as those of the keys are.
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

// Preferences whose keys and values are encrypted.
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
