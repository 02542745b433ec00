#include "core/saves/file_data_provider.h"

#include <gtest/gtest.h>

#include "core/legacy/binary_serializer.h"
#include "core/saves/hash_utils.h"
#include "tests/core/temporary_folder.h"

namespace core {
namespace {

const base::Bytes Salt{1, 2, 3, 4, 5, 6, 7, 8};

TEST(FileBinaryDataProvider, WritesReplacesAndDeletesAFile) {
  const TemporaryFolder folder;
  const ApplicationFolders folders(folder.path / "files");
  const FileBinaryDataProvider files(folders, FileDataType::OpsSave, "cache");
  const std::string key = "a/b.bin";
  const base::Bytes oldData{1, 2, 3}, newData{4};
  EXPECT_FALSE(files.GetData(key));
  EXPECT_TRUE(files.SaveData(key, oldData));
  EXPECT_TRUE(files.SaveData(key, newData));
  EXPECT_EQ(files.GetData(key), newData);
  EXPECT_EQ(files.GetSaveKey(key), folder.path / "files/save/ops/cache/a/b.bin");
  EXPECT_TRUE(files.RemoveData(key));
  EXPECT_TRUE(files.RemoveData(key)) << "the file is already deleted";
}

TEST(FileBinaryDataProvider, RejectsKeysOutsideItsFolderAndUnknownTypes) {
  const TemporaryFolder folder;
  const ApplicationFolders folders(folder.path / "files");
  const FileBinaryDataProvider files(folders, FileDataType::OpsSave, "cache");
  for (const char* key : {"../x", "/tmp/x", "a/../../x"})
    EXPECT_FALSE(files.SaveData(key, base::Bytes{1})) << key;
  const auto unknownType = static_cast<FileDataType>(4);
  EXPECT_THROW(FileBinaryDataProvider(folders, unknownType, ""), std::invalid_argument);
}

class DataProviders : public testing::Test {
 protected:
  const TemporaryFolder _folder;
  const AesCryptoProvider _crypto{"password", Salt};
  MemoryPreferences _preferences;
  FileDataProvider _plainFiles{_folder.path / "plain"};
  FileDataProvider _compressedFiles{_folder.path / "compressed", FileCoding::Gzip(), "gz"};
  FileDataProvider _encryptedFiles{_folder.path / "encrypted", FileCoding::Encrypted(_crypto)};
  EncryptedPrefsDataProvider _encryptedPreferences{_preferences, _crypto};
};

TEST_F(DataProviders, StoreAndDeleteValues) {
  for (IDataProvider* store : std::initializer_list<IDataProvider*>{
           &_plainFiles, &_compressedFiles, &_encryptedFiles, &_encryptedPreferences}) {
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
}

TEST_F(DataProviders, IgnoreNewValuesIfTheyAreReadOnly) {
  _encryptedFiles.MakeReadOnly();
  _encryptedFiles.SetValue("key", 5);
  EXPECT_FALSE(_encryptedFiles.HasKey("key"));
}

TEST_F(DataProviders, ReturnTheDefaultForADamagedOrMissingFile) {
  const int byDefault = 7;
  const base::Path file = _folder.path / "compressed/key.gz";
  _compressedFiles.SetValue("key", 5);
  EXPECT_TRUE(base::FileExists(file));
  base::WriteFileSafely(file, "damaged");
  EXPECT_EQ(_compressedFiles.GetValue("key", byDefault), byDefault);
  _compressedFiles.SetValueByFullPath(file, 6);
  EXPECT_EQ(_compressedFiles.GetValue("key", byDefault), 6);
  EXPECT_EQ(_plainFiles.GetValueByFullPath(_folder.path / "missing", byDefault), byDefault);
}

TEST_F(DataProviders, StorePlainTextWithAMockCryptoProvider) {
  const MockCryptoProvider noEncryption;
  EncryptedPrefsDataProvider(_preferences, noEncryption).SetValue("key", 5);
  EXPECT_EQ(_preferences.GetText("key"), "5");
}

TEST(BinarySerializer, RestoresValuesOfAllTypes) {
  const auto expectRestored = []<class T>(const T& value) {
    EXPECT_EQ(BinarySerializer::Deserialize<T>(BinarySerializer::Serialize(value)), value);
  };
  expectRestored(std::vector<std::vector<int>>{{1, 2}, {}});
  expectRestored(-42);
  expectRestored(true);
  expectRestored(std::string("päss"));
}

TEST(BinarySerializer, StoresTextAndBytesUnchanged) {
  EXPECT_EQ(BinarySerializer::Serialize(std::string("ä")), (base::Bytes{0xC3, 0xA4}));
  EXPECT_EQ(BinarySerializer::Deserialize<base::Bytes>(Salt), Salt);
}

TEST(BinarySerializer, ReturnsTheDefaultForBytesOfAnotherType) {
  const int byDefault = 7;
  const base::Bytes serializedList = BinarySerializer::Serialize(std::vector{1});
  EXPECT_EQ(BinarySerializer::Deserialize(Salt, byDefault), byDefault);
  EXPECT_EQ(BinarySerializer::Deserialize(serializedList, byDefault), byDefault);
}

TEST(CryptoProvider, EncryptsWithAesAndADerivedKey) {
  const AesCryptoProvider crypto("password", Salt);
  // Calculated with other programs: PBKDF2 derives 48 bytes for the key and the initialisation vector, then
  // AES-256-CBC encrypts the text.
  EXPECT_EQ(crypto.GetEncryptedString("text"), "lOzPRQkTnH3yPUhEtcdRkg==");
  EXPECT_EQ(crypto.GetDecryptedString(crypto.GetEncryptedString("päss")), "päss");
  EXPECT_EQ(std::ranges::count(AesCryptoProvider::GetSalt(255), 0), 0);
}

TEST(CryptoProvider, RejectsInvalidTextAndWrongPasswords) {
  const AesCryptoProvider crypto("password", Salt);
  for (const char* invalidText : {"", "x", "AAAA", "!!!!"})
    EXPECT_FALSE(crypto.GetDecryptedString(invalidText)) << invalidText;
  const AesCryptoProvider cryptoWithOtherPassword("other", Salt);
  EXPECT_FALSE(cryptoWithOtherPassword.GetDecryptedString(crypto.GetEncryptedString("text")));
  EXPECT_THROW(AesCryptoProvider("password", {}), std::invalid_argument);
  EXPECT_THROW(crypto.EncryptString(""), std::invalid_argument);
}

TEST(HashUtils, HashesTextAsUtf8OrUtf16) {
  const std::string sha256OfAbc = "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad";
  EXPECT_EQ(GetHashDefaultEncoding("abc", HashAlgorithmType::SHA256), sha256OfAbc);
  const std::string utf16Bytes("a\0", 2);
  const std::string hashOfUtf16Text = GetHashUnicodeEncoding("a", HashAlgorithmType::MD5);
  EXPECT_EQ(hashOfUtf16Text, GetHashDefaultEncoding(utf16Bytes, HashAlgorithmType::MD5));
}

TEST(HashUtils, UsesMd5IfTheAlgorithmIsUnknown) {
  const std::string md5OfAbc = "900150983cd24fb0d6963f7d28e17f72";
  const auto unknownAlgorithm = static_cast<HashAlgorithmType>(7);
  EXPECT_EQ(GetHashDefaultEncoding("abc", unknownAlgorithm), md5OfAbc);
}

TEST(HashUtils, FormatsAHashInGroupsOfFourBytes) {
  const base::Bytes hash{0xAB, 1, 2, 3, 4, 5, 6, 7};
  const bool isLowerCase = false, hasSpaces = true;
  EXPECT_EQ(HashToString(hash, isLowerCase, hasSpaces), "AB010203 04050607 ");
}

TEST(HashUtils, ComparesFilesByTheirHashes) {
  const TemporaryFolder folder;
  const base::Path first = folder.path / "first", second = folder.path / "second";
  const base::Path missing = folder.path / "missing";
  for (const base::Path& file : {first, second}) base::WriteFileSafely(file, "abc");
  EXPECT_TRUE(CompareFilesByHash(first, second, HashAlgorithmType::SHA1));
  EXPECT_FALSE(CompareFilesByHash(missing, missing, HashAlgorithmType::SHA1));
}

TEST(HashUtils, HashesEachFileOfAFolder) {
  const TemporaryFolder folder;
  for (const char* file : {"first", "second"}) base::WriteFileSafely(folder.path / file, "abc");
  const auto fileHashes = GetHashAllFilesInDirectory(folder.path, HashAlgorithmType::SHA1);
  EXPECT_EQ(fileHashes->size(), 2u);
  EXPECT_FALSE(GetHashAllFilesInDirectory(folder.path / "missing", HashAlgorithmType::SHA1));
}

TEST(HashUtils, ChecksumAddsUpTheCharacterCodes) {
  EXPECT_EQ(CalculateChecksum("abc"), 38);
  EXPECT_EQ(CalculateChecksum("€"), 0x20 + 0xAC);
}

}  // namespace
}  // namespace core
