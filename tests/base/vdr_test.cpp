/*
 * Tests the VDR archive code from both ends: folders are packed, mapped, parsed and unpacked
 * again, and packages assembled byte by byte show how the parsers treat damaged input. Tests that
 * need the disk share a fixture with a temporary folder. The parser tests get their input from
 * CreatePackage, which checks nothing and can therefore describe resources that don't fit the
 * data. ReadWithAllParsers hands such a package to the parser of a single resource and to each
 * kind of the general parser, and requires the same answer from them.
 */
#include <gtest/gtest.h>

#include "base/vdr/data_utils.h"
#include "base/vdr/single_resource_vdr_package_parser.h"
#include "base/vdr/vdr_data_packer.h"
#include "base/vdr/vdr_mapping.h"
#include "base/vdr/vdr_package_parser.h"
#include "base/vdr/vdr_packer.h"
#include "tests/support/folders.h"

namespace base {
namespace {

// Gives each test an empty folder and deletes it afterwards. The process id keeps test programs
// that run at the same time apart, and the space makes packing and parsing cope with such paths.
class VdrTest : public testing::Test {
 protected:
  VdrTest() { std::filesystem::create_directories(_folder); }
  ~VdrTest() override { std::filesystem::remove_all(_folder); }

  void Write(const Path& name, std::string_view text) { ASSERT_TRUE(WriteFileSafely(_folder / name, text)); }

  Path _folder = testing::TempDir() + "/vdr " + std::to_string(getpid());
};

// Packages store these hashes instead of names, so a function with other results couldn't find
// resources in existing packages. The expected numbers must therefore not be adapted to a changed
// function.
TEST(HashValue, StaysTheSameInAllVersions) {
  const std::pair<std::string_view, std::uint32_t> cases[] = {
      {"", 0xBD49D10D}, {"abc", 0x251E4793}, {"Sudoku/Config", 0x7580C9CF}, {"\u0416", 0x9A8159B8}};
  for (const auto& [name, hash] : cases) EXPECT_EQ(HashValue(name), hash) << name;
}

std::map<std::string, std::string> ReadAllFiles(const Path& folder) {
  std::map<std::string, std::string> contentOfPath;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
    if (entry.is_regular_file())
      contentOfPath[entry.path().lexically_relative(folder)] = *ReadText(entry.path());
  return contentOfPath;
}

std::map<std::string, std::string> UnpackAndReadAllFiles(const VDRPackageParser& package,
                                                         const Path& temporaryFolder) {
  // EXPECT_TRUE is needed here, because ASSERT_TRUE doesn't compile in a function that returns a
  // value.
  EXPECT_TRUE(package.UnpackByContentFile(temporaryFolder));
  auto files = ReadAllFiles(temporaryFolder);
  std::filesystem::remove_all(temporaryFolder);
  return files;
}

// A mapped resource is a range of bytes in the file itself, so a compressed package can't provide
// one even though the resource exists.
TEST_F(VdrTest, MapsResourcesOnlyOfUncompressedAndCompletePackages) {
  const std::map<std::string, Bytes> resources{{"large", Bytes(5000, 1)}, {"small", {2, 3, 4}}};
  const Path plainPackage = _folder / "plain.vdr", compressedPackage = _folder / "compressed.vdr";
  const bool compresses = true;
  std::string message;
  ASSERT_TRUE(PackResources(resources, plainPackage, !compresses, message)) << message;
  for (const auto& [name, content] : resources)
    EXPECT_TRUE(std::ranges::equal(MapVdrResource(plainPackage, name).value().bytes, content)) << name;
  EXPECT_FALSE(MapVdrResource(plainPackage, "missing"));
  // Without its last byte, the package is incomplete. Mapping has to notice this, because access
  // beyond the end of a mapped file can crash the program.
  std::filesystem::resize_file(plainPackage, std::filesystem::file_size(plainPackage) - 1);
  EXPECT_FALSE(MapVdrResource(plainPackage, "small"));

  ASSERT_TRUE(PackResources(resources, compressedPackage, compresses, message)) << message;
  EXPECT_FALSE(MapVdrResource(compressedPackage, "small"));
}

TEST_F(VdrTest, UnpacksAFolderAsItWasPacked) {
  const std::string nameWithSpaceAndCyrillic = "levels/deep er/\u0416.tar";
  Write("data/config.json", "{}");
  Write("data/levels/1", std::string(100'000, 'x'));
  Write("data/levels/2", "");
  Write("data/levels/.hidden", "ignored");
  Write("data/" + nameWithSpaceAndCyrillic + ".gz", "abc");
  auto expectedFiles = ReadAllFiles(_folder / "data");
  expectedFiles.erase("levels/.hidden");

  std::string message;
  for (const bool isCompressed : {true, false}) {
    const Path package = _folder / "a.vdr";
    ASSERT_TRUE(PackFolder(_folder / "data", package, isCompressed, message)) << message;
    VDRPackageParser parser;
    ASSERT_TRUE(parser.Initialize(package));
    EXPECT_EQ(parser.TryGetResourceString(nameWithSpaceAndCyrillic), "abc")
        << "the last extension doesn't belong to the name of a resource";
    // The hidden file counts as well as 1 and 2, although it isn't packed. The file in
    // "levels/deep er" belongs to another category.
    constexpr int FilesIncludingHiddenOne = 3;
    EXPECT_EQ(parser.CategoryCount(HashValue("levels")), FilesIncludingHiddenOne);

    auto unpackedFiles = UnpackAndReadAllFiles(parser, _folder / "unpacked");
    // The package contains a list that the source folder doesn't have, so it has to be removed
    // before the comparison.
    const bool hadContentList = unpackedFiles.erase("vdr_content.json") == 1;
    EXPECT_TRUE(hadContentList);
    EXPECT_EQ(unpackedFiles, expectedFiles);
  }
}

// Both files would become the resource "a", and a package finds resources by the hash of this
// name. The exact message also fixes the order in which the files are named.
TEST_F(VdrTest, RefusesFilesThatDifferOnlyInTheirExtension) {
  Write("data/a.json", "");
  Write("data/a.png", "");
  std::string message;
  EXPECT_FALSE(PackFolder(_folder / "data", _folder / "a.vdr", true, message));
  EXPECT_EQ(message, "/a.png and /a.json would have the same name hash");
}

TEST_F(VdrTest, ReportsAMissingPackerOrDataFolder) {
  const Path dataFolder = _folder / "data", outputFolder = _folder / "output";
  const Path folderWithoutPacker = _folder / "vdrpacker";
  Write("data/a.txt", "abc");
  Write("vdrpacker/readme", "");
  struct Case {
    Path packerFolder, dataFolder;
    std::string message;
  };
  // In the last case both folders are wrong, but the message is about the data folder, so that one
  // is checked first. The first case has a valid data folder and reaches the check of the packer
  // folder.
  const Case cases[] = {{"", dataFolder, "Wrong VdrPacker Directory"},
                        {folderWithoutPacker, dataFolder, "Can't Find VdrPacker"},
                        {"", _folder / "missing", "Wrong VdrData Directory"}};
  for (const auto& [packerFolder, data, expectedMessage] : cases) {
    std::string message;
    EXPECT_FALSE(VDRDataPacker().PackData(packerFolder, data, outputFolder, message));
    EXPECT_EQ(message, expectedMessage);
  }
}

TEST_F(VdrTest, PacksAFolderWithTheSeparatePacker) {
  const Path dataFolder = _folder / "data", outputFolder = _folder / "output";
  const VDRDataPacker packer;
  std::string message;
  Write("data/a.txt", "abc");
  // The output folder doesn't exist yet, so packing has to create it. The package is named after
  // the data folder.
  ASSERT_TRUE(packer.PackData(base::ProgramFolder(), dataFolder, outputFolder, message)) << message;
  SingleResourceVdrPackageParser parser;
  ASSERT_TRUE(parser.Initialize(outputFolder / "data.vdr", "a"));
  EXPECT_EQ(parser.TryGetResourceString(), "abc");

  std::filesystem::remove(dataFolder / "a.txt");
  const bool isEmptyFolderPacked = packer.PackData(base::ProgramFolder(), dataFolder, outputFolder, message);
  EXPECT_TRUE(isEmptyFolderPacked) << message;
}

struct PackedResource {
  std::string_view name;
  std::uint32_t position;  // in the data of the package
  std::uint32_t size;      // after decompression
};

// The file count in the folder header of packages from `CreatePackage`. It doesn't have to match the number
// of resources, because it may include files that weren't packed.
constexpr std::uint8_t ClaimedFileCount = 7;

// Creates a package in the game's archive format, VDR. `data` contains the data of all resources.
Bytes CreatePackage(VDRDataType dataType, const std::vector<PackedResource>& resources, const Bytes& data) {
  // The package starts with 13 bytes: two for the file type, two for the version, one for the data
  // type and four for each of the two counts. A folder header of six bytes and twelve bytes per
  // resource follow, then the data. RejectInvalidPackages depends on these offsets.
  Bytes package;
  const auto appendBytes = [&](const Bytes& bytes) {
    package.insert(package.end(), bytes.begin(), bytes.end());
  };
  const auto appendNumber = [&](std::uint32_t number) {
    // Stores the lowest byte first, regardless of the machine's byte order: 0x0102 becomes 02 01
    // 00 00.
    for (int shift = 0; shift < 32; shift += 8) package.push_back(static_cast<std::uint8_t>(number >> shift));
  };
  const Bytes fileType{0xE4, 0x07}, formatVersion{0xE8, 0x03};
  appendBytes(fileType);
  appendBytes(formatVersion);
  package.push_back(static_cast<std::uint8_t>(dataType));
  const std::uint32_t folderCount = 1;
  appendNumber(folderCount);
  appendNumber(static_cast<std::uint32_t>(resources.size()));
  appendNumber(HashValue("folder"));
  appendBytes({ClaimedFileCount, 0});
  for (const PackedResource& resource : resources) {
    appendNumber(HashValue(resource.name));
    appendNumber(resource.position);
    appendNumber(resource.size);
  }
  appendBytes(data);
  return package;
}

constexpr PackageParserKind AllParserKinds[] = {
    PackageParserKind::Full, PackageParserKind::Simple, PackageParserKind::Quick,
    PackageParserKind::CategorizedSimple, PackageParserKind::CategorizedQuick};

Bytes BytesOf(std::string_view text) {
  return Bytes(text.begin(), text.end());
}

// Reads a resource with each kind of parser and checks that they all return the same bytes, even when asked a
// second time.
std::optional<Bytes> ReadWithAllParsers(const Bytes& package, std::string_view resourceName) {
  SingleResourceVdrPackageParser singleResourceParser;
  // The result is ignored, because initialization may fail for a damaged resource. The parser then
  // has to return nothing, like the others, which accept the package but can't read the resource.
  singleResourceParser.Initialize(package, resourceName);
  const std::optional<Bytes> content = singleResourceParser.TryGetResourceBytes();
  for (const PackageParserKind kind : AllParserKinds) {
    VDRPackageParser parser(kind);
    EXPECT_TRUE(parser.Initialize(package));
    EXPECT_EQ(parser.ResourceBytes(resourceName), content) << resourceName;
    EXPECT_EQ(parser.ResourceBytes(resourceName), content) << resourceName << " again";
  }
  return content;
}

const Bytes GzipOfFirst{0x1F, 0x8B, 8, 0, 0,    0,    0,    0,    2, 3, 0x4B, 0xCB, 0x2C,
                        0x2A, 0x2E, 1, 0, 0x57, 0xEE, 0x71, 0x92, 5, 0, 0,    0};
const Bytes GzipOfSecond{0x1F, 0x8B, 8,    0, 0, 0,    0,    0,    2,    3, 0x2B, 0x4E, 0x4D, 0xCE,
                         0xCF, 0x4B, 0x51, 4, 0, 0x3E, 0x39, 0xB3, 0xAA, 7, 0,    0,    0};

// Creates a package in which the resource "a" contains the text "first", and "b" contains "second!". The
// header of "b" precedes that of "a". There is also a duplicate header for "a", which parsers must ignore.
Bytes CreatePackageWithTwoResources(VDRDataType dataType) {
  const bool isCompressed = dataType == VDRDataType::TYPE_COMPRESSED;
  Bytes data = isCompressed ? GzipOfFirst : BytesOf("first");
  // Positions count stored bytes, while sizes count decompressed ones. The second resource starts
  // at 5 in a plain package and at 25 in a compressed one, but its size is 7 in both.
  const auto positionOfSecond = static_cast<std::uint32_t>(data.size());
  const Bytes second = isCompressed ? GzipOfSecond : BytesOf("second!");
  data.insert(data.end(), second.begin(), second.end());
  // The duplicate points to the data of "b", so a parser that let the last header win would return
  // "second!" for "a".
  return CreatePackage(dataType, {{"b", positionOfSecond, 7}, {"a", 0, 5}, {"a", positionOfSecond, 7}}, data);
}

TEST(VdrParsers, ReadTheSameFromPlainAndCompressedPackages) {
  for (const VDRDataType dataType : {VDRDataType::TYPE_COMPRESSED, VDRDataType::TYPE_UNCOMPRESSED}) {
    const Bytes package = CreatePackageWithTwoResources(dataType);
    EXPECT_EQ(ReadWithAllParsers(package, "a"), BytesOf("first"));
    EXPECT_EQ(ReadWithAllParsers(package, "b"), BytesOf("second!"));
    EXPECT_EQ(ReadWithAllParsers(package, "A"), std::nullopt);
  }
}

TEST(VdrParsers, CountTheFilesOfACategoryOnlyIfTheyKeepCategories) {
  for (const VDRDataType dataType : {VDRDataType::TYPE_COMPRESSED, VDRDataType::TYPE_UNCOMPRESSED})
    for (const PackageParserKind kind : AllParserKinds) {
      VDRPackageParser parser(kind);
      ASSERT_TRUE(parser.Initialize(CreatePackageWithTwoResources(dataType)));
      const bool keepsCategories = kind != PackageParserKind::Simple && kind != PackageParserKind::Quick;
      // The count comes from the folder header, not from the three resource headers. Kinds without
      // categories answer -1 even for a folder that exists.
      EXPECT_EQ(parser.CategoryCount(HashValue("folder")), keepsCategories ? ClaimedFileCount : -1);
      EXPECT_EQ(parser.CategoryCount(HashValue("missing")), -1);
    }
}

TEST(VdrParsers, ReadIntactResourcesOfADamagedPackage) {
  using enum VDRDataType;
  const Bytes good = BytesOf("good");
  // The header asks for six bytes, but only four exist. The missing two are read as zeros.
  const Bytes packageThatEndsEarly = CreatePackage(TYPE_UNCOMPRESSED, {{"a", 0, 6}}, good);
  EXPECT_EQ(ReadWithAllParsers(packageThatEndsEarly, "a"), (Bytes{'g', 'o', 'o', 'd', 0, 0}));

  // A resource of almost 4 GB isn't filled up with zeros like the one above, but refused. The
  // package stays valid, and "b" can be read although its header follows the broken one.
  const std::uint32_t impossibleSize = 0xFFFFFFFF;
  const Bytes packageWithImpossibleSize =
      CreatePackage(TYPE_UNCOMPRESSED, {{"a", 0, impossibleSize}, {"b", 0, 4}}, good);
  EXPECT_EQ(ReadWithAllParsers(packageWithImpossibleSize, "a"), std::nullopt);
  EXPECT_EQ(ReadWithAllParsers(packageWithImpossibleSize, "b"), good);

  const Bytes packageWithoutGzipData = CreatePackage(TYPE_COMPRESSED, {{"a", 0, 4}}, good);
  EXPECT_EQ(ReadWithAllParsers(packageWithoutGzipData, "a"), std::nullopt);
}

TEST(VdrParsers, OnlyTheParserOfASingleResourceRejectsAnEmptyOne) {
  const Bytes package = CreatePackage(VDRDataType::TYPE_UNCOMPRESSED, {{"empty", 0, 0}}, BytesOf("data"));
  VDRPackageParser parser;
  ASSERT_TRUE(parser.Initialize(package));
  EXPECT_EQ(parser.ResourceBytes("empty"), Bytes{});
  SingleResourceVdrPackageParser singleResourceParser;
  EXPECT_FALSE(singleResourceParser.Initialize(package, "empty")) << "an empty resource counts as damaged";
  EXPECT_TRUE(singleResourceParser.Initialize(package, "missing")) << "the package itself is valid";
}

TEST(VdrParsers, RejectASmallPackageThatClaimsToUnpackToMoreThan16Megabytes) {
  const std::uint32_t megabyte = 1 << 20;
  const PackedResource resourceOf10Megabytes{.name = "large", .position = 0, .size = 10 * megabyte};
  // One resource claims 10 MB and passes, two claim 20 MB and don't. 8000 claim 80,000 MB, which
  // would wrap to -1920 MB in a signed 32-bit sum and look small.
  for (const auto& [resourceCount, isAccepted] : {std::pair{1, true}, {2, false}, {8000, false}}) {
    const std::vector resources(static_cast<std::size_t>(resourceCount), resourceOf10Megabytes);
    const Bytes package = CreatePackage(VDRDataType::TYPE_UNCOMPRESSED, resources, BytesOf("short"));
    for (const PackageParserKind kind : AllParserKinds)
      EXPECT_EQ(VDRPackageParser(kind).Initialize(package), isAccepted) << resourceCount;
  }
}

TEST(VdrParsers, RecogniseAContentListWithAnotherNameByItsContent) {
  const Bytes contentList = BytesOf(VdrContentData{.resources = {{"a", "/a.txt"}}}.ToJson());
  const auto listSize = static_cast<std::uint32_t>(contentList.size());
  // This resource precedes the list and starts with the same bytes, so the search has to get past
  // it. Its 10 MB stay below the limit of 16 MB, so Initialize still accepts the package.
  constexpr std::uint32_t TooLargeForAList = 10 << 20;
  const Bytes package =
      CreatePackage(VDRDataType::TYPE_UNCOMPRESSED,
                    {{"large", 0, TooLargeForAList}, {"unusual name", 0, listSize}}, contentList);
  for (const PackageParserKind kind : AllParserKinds) {
    VDRPackageParser parser(kind);
    ASSERT_TRUE(parser.Initialize(package));
    EXPECT_EQ(parser.FindContent().value().resources.at(0).path, "/a.txt");
  }
}

TEST(VdrParsers, RejectInvalidPackages) {
  const Bytes valid = CreatePackage(VDRDataType::TYPE_UNCOMPRESSED, {{"a", 0, 1}, {"a", 0, 1}}, {'x'});
  const auto replaceByte = [&](std::size_t position, std::uint8_t newByte) {
    Bytes package = valid;
    package[position] = newByte;
    return package;
  };
  struct Case {
    const char* fault;
    Bytes package;
    bool isAcceptedByFullParser = false;
  };
  // Offsets 8 and 12 hold the highest bytes of the two counts: 1 category becomes 0xFF000001, and
  // 2 resources become 0xFF000002. The last case cuts off "x", the only byte of data.
  const Case cases[] = {
      {"an empty file", {}},
      {"another file type", replaceByte(0, 0)},
      {"another format version", replaceByte(2, 0)},
      {"more categories than bytes", replaceByte(8, 0xFF)},
      {"more resources than bytes", replaceByte(12, 0xFF)},
      {"no resources", CreatePackage(VDRDataType::TYPE_UNCOMPRESSED, {}, Bytes(13)), true},
      {"no data after the headers", Bytes(valid.begin(), valid.end() - 1), true},
  };
  for (const auto& [fault, package, isAcceptedByFullParser] : cases) {
    for (const PackageParserKind kind : AllParserKinds) {
      // Without resources or data, the full kind still reports a valid package, while the other
      // kinds refuse it.
      const bool isAccepted = kind == PackageParserKind::Full && isAcceptedByFullParser;
      EXPECT_EQ(VDRPackageParser(kind).Initialize(package), isAccepted) << fault;
    }
    EXPECT_FALSE(SingleResourceVdrPackageParser().Initialize(package, "a")) << fault;
  }
}

TEST(VdrParsers, RejectAMissingFileAndAHeaderWithoutData) {
  EXPECT_FALSE(VDRPackageParser().Initialize(Path("/no/such/file")));
  const Bytes package = CreatePackage(VDRDataType::TYPE_UNCOMPRESSED, {{"a", 0, 1}}, {'x'});
  const std::span<const std::uint8_t> bytes = package;
  // A header needs at least one byte after it. One is enough here, although the rest of the
  // package is cut off.
  EXPECT_FALSE(ReadPackageHeader(OpenPackageBytes(bytes.first(VDRFileHeader::Size))));
  EXPECT_TRUE(ReadPackageHeader(OpenPackageBytes(bytes.first(VDRFileHeader::Size + 1))));
}

// Converting a floating-point number that doesn't fit into an int is undefined behaviour in C++,
// so 1e30 has to be limited before the conversion.
TEST(VdrContent, LimitsAHugeFileCountToTheIntegerRange) {
  const auto content = VdrContentData::FromJson(R"({"categories": [{"count": 3}, {"count": 1e30}]})");
  ASSERT_TRUE(content);
  EXPECT_EQ(content->categories.at(0).count, 3);
  EXPECT_EQ(content->categories.at(1).count, std::numeric_limits<int>::max());
}

TEST_F(VdrTest, DoesNotUnpackFilesOutsideTheTargetFolder) {
  const VdrContentData content{.compress = false,
                               .resources = {{"vdr_content", "/list.json"}, {"a", "/../a.txt"}}};
  const std::string contentList = content.ToJson();
  const PackedResource listFile{"vdr_content", 0, static_cast<std::uint32_t>(contentList.size())};
  // Shares its data with the list: its content is the first three bytes of the JSON text.
  const PackedResource fileOutside{"a", 0, 3};
  VDRPackageParser parser;
  ASSERT_TRUE(parser.Initialize(
      CreatePackage(VDRDataType::TYPE_UNCOMPRESSED, {listFile, fileOutside}, BytesOf(contentList))));
  // From the target folder, "/../a.txt" leads to a file next to it. The result is false, but the
  // entry before it has already been written and stays.
  EXPECT_FALSE(parser.UnpackByContentFile(_folder / "unpacked"));
  EXPECT_TRUE(FileExists(_folder / "unpacked/list.json"));
  EXPECT_FALSE(FileExists(_folder / "a.txt"));
}

// Without a list, the original path is unknown, so the file name is the hash as a decimal number.
TEST_F(VdrTest, UnpacksAPackageWithoutAListToFilesNamedByTheirHashes) {
  VDRPackageParser parser;
  ASSERT_TRUE(
      parser.Initialize(CreatePackage(VDRDataType::TYPE_UNCOMPRESSED, {{"a", 0, 3}}, BytesOf("abc"))));
  ASSERT_TRUE(parser.UnpackByHashes(_folder / "hashes"));
  EXPECT_EQ(ReadText(_folder / "hashes" / std::to_string(HashValue("a"))), "abc");
}

TEST(DataUtils, SplitsPathsIntoFoldersAndNames) {
  using namespace data_utils;
  EXPECT_EQ(GetDirectoryName("/a/packs/"), "packs");
  EXPECT_EQ(ToAssetsPath("/home/Assets/a/Assets/b"), "Assets/a/Assets/b");
  EXPECT_EQ(FileName("a/b.txt"), "b.txt");
  // Without a slash, the result is empty instead of the whole text.
  EXPECT_EQ(FileName("a"), "");
  EXPECT_EQ(SeparatePath("a/b/c"), (std::pair<std::string, std::string>("a/b", "c")));
}

}  // namespace
}  // namespace base
