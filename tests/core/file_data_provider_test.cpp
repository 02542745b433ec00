#include "core/saves/file_data_provider.h"

#include <gtest/gtest.h>

#include "core/legacy/binary_serializer.h"
#include "core/saves/hash_utils.h"
#include "tests/core/temporary_folder.h"

namespace core {
namespace {

const base::Bytes Salt{1, 2, 3, 4, 5, 6, 7, 8};

TEST(FileBinaryDataProvider, StaysInItsFolder) {
  TemporaryFolder folder;
  const ApplicationFolders folders(folder.path / "files");
  const FileBinaryDataProvider files(folders, FileDataType::OpsSave, "cache");
  const base::Bytes first{1, 2, 3};
  const base::Bytes second{4};
  EXPECT_FALSE(files.GetData("a/b.bin"));
  EXPECT_TRUE(files.SaveData("a/b.bin", first));
  EXPECT_TRUE(files.SaveData("a/b.bin", second));
  EXPECT_EQ(files.GetData("a/b.bin"), second);
  EXPECT_EQ(files.GetSaveKey("a/b.bin"), folder.path / "files/save/ops/cache/a/b.bin");
  EXPECT_TRUE(files.RemoveData("a/b.bin"));
  EXPECT_TRUE(files.RemoveData("a/b.bin"));
  for (const char* key : {"../x", "/tmp/x", "a/../../x"}) EXPECT_FALSE(files.SaveData(key, first)) << key;
  EXPECT_THROW(FileBinaryDataProvider(folders, static_cast<FileDataType>(4), ""), std::invalid_argument);
}

TEST(DataProviders, KeepValuesInFilesPackedOrEncrypted) {
  TemporaryFolder folder;
  const AesCryptoProvider crypto("password", Salt);
  MemoryPreferences preferences;
  FileDataProvider plain(folder.path / "plain");
  FileDataProvider packed(folder.path / "packed", FileCoding::Gzip(), "gz");
  FileDataProvider encrypted(folder.path / "encrypted", FileCoding::Encrypted(crypto));
  EncryptedPrefsDataProvider prefs(preferences, crypto);
  for (IDataProvider* store : std::initializer_list<IDataProvider*>{&plain, &packed, &encrypted, &prefs}) {
    store->SetValue("list", std::vector<int>{1, 2});
    store->SetValue("empty", "");
    EXPECT_EQ(store->GetValue<std::vector<int>>("list"), (std::vector<int>{1, 2}));
    EXPECT_EQ(store->GetValue<std::string>("empty", "default"), "default");
    EXPECT_TRUE(store->HasKey("empty"));
    store->Delete("empty");
    EXPECT_FALSE(store->HasKey("empty"));
    store->DeleteAll();
    EXPECT_FALSE(store->HasKey("list"));
  }
  encrypted.MakeReadOnly();
  encrypted.SetValue("key", 5);
  EXPECT_FALSE(encrypted.HasKey("key"));
  packed.SetValue("key", 5);
  EXPECT_TRUE(base::FileExists(folder.path / "packed/key.gz"));
  base::WriteFileSafely(folder.path / "packed/key.gz", "damaged");
  EXPECT_EQ(packed.GetValue("key", 7), 7);
  packed.SetValueByFullPath(folder.path / "packed/key.gz", 6);
  EXPECT_EQ(packed.GetValue("key", 7), 6);
  EXPECT_EQ(plain.GetValueByFullPath(folder.path / "nowhere", 7), 7);

  const MockCryptoProvider open;
  EncryptedPrefsDataProvider(preferences, open).SetValue("key", 5);
  EXPECT_EQ(preferences.GetText("key"), "5");
}

TEST(BinarySerializer, BringsBackWhatItWasGivenAndElseTheDefault) {
  const auto check = []<class T>(const T& value) {
    EXPECT_EQ(BinarySerializer::Deserialize<T>(BinarySerializer::Serialize(value)), value);
  };
  check(std::vector<std::vector<int>>{{1, 2}, {}});
  check(-42);
  check(true);
  check(std::string("päss"));
  EXPECT_EQ(BinarySerializer::Serialize(std::string("ä")), (base::Bytes{0xC3, 0xA4}));
  EXPECT_EQ(BinarySerializer::Deserialize<base::Bytes>(Salt), Salt);
  EXPECT_EQ(BinarySerializer::Deserialize(Salt, 7), 7);
  EXPECT_EQ(BinarySerializer::Deserialize(BinarySerializer::Serialize(std::vector{1}), 7), 7);
}

TEST(CryptoProvider, IsAesWithADerivedKey) {
  const AesCryptoProvider crypto("password", Salt);
  // Calculated with other programs: PBKDF2 derives 48 bytes for the key and the initialisation vector, then
  // AES-256-CBC encrypts the text.
  EXPECT_EQ(crypto.GetEncryptedString("text"), "lOzPRQkTnH3yPUhEtcdRkg==");
  EXPECT_EQ(crypto.GetDecryptedString(crypto.GetEncryptedString("päss")), "päss");
  for (const char* wrong : {"", "x", "AAAA", "!!!!"}) EXPECT_FALSE(crypto.GetDecryptedString(wrong)) << wrong;
  EXPECT_FALSE(AesCryptoProvider("other", Salt).GetDecryptedString(crypto.GetEncryptedString("text")));
  EXPECT_THROW(AesCryptoProvider("password", {}), std::invalid_argument);
  EXPECT_THROW(crypto.EncryptString(""), std::invalid_argument);
  EXPECT_EQ(std::ranges::count(AesCryptoProvider::GetSalt(255), 0), 0);
}

TEST(HashUtils, GivesTheKnownDigests) {
  const std::string sha256 = "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad";
  EXPECT_EQ(GetHashDefaultEncoding("abc", HashAlgorithmType::SHA256), sha256);
  EXPECT_EQ(GetHashDefaultEncoding("abc", static_cast<HashAlgorithmType>(7)),
            "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(GetHashUnicodeEncoding("a", HashAlgorithmType::MD5),
            GetHashDefaultEncoding(std::string("a\0", 2), HashAlgorithmType::MD5));
  const base::Bytes bytes{0xAB, 1, 2, 3, 4, 5, 6, 7};
  EXPECT_EQ(HashToString(bytes, false, true), "AB010203 04050607 ");

  TemporaryFolder folder;
  for (const char* name : {"a", "b"}) base::WriteFileSafely(folder.path / name, "abc");
  EXPECT_TRUE(CompareFilesByHash(folder.path / "a", folder.path / "b", HashAlgorithmType::SHA1));
  EXPECT_FALSE(CompareFilesByHash(folder.path / "c", folder.path / "c", HashAlgorithmType::SHA1));
  EXPECT_EQ(GetHashAllFilesInDirectory(folder.path, HashAlgorithmType::SHA1)->size(), 2u);
  EXPECT_FALSE(GetHashAllFilesInDirectory(folder.path / "c", HashAlgorithmType::SHA1));
}

}  // namespace
}  // namespace core
