#include <gtest/gtest.h>

#include "base/vdr/data_utils.h"
#include "base/vdr/single_resource_vdr_package_parser.h"
#include "base/vdr/vdr_mapping.h"
#include "base/vdr/vdr_package_parser.h"
#include "base/vdr/vdr_packer.h"
#include "tests/support/folders.h"

namespace base {
namespace {

class VdrTest : public testing::Test {
 protected:
  VdrTest() { std::filesystem::create_directories(_folder); }
  ~VdrTest() override { std::filesystem::remove_all(_folder); }

  void Write(const Path& name, std::string_view text) { ASSERT_TRUE(WriteFileSafely(_folder / name, text)); }

  Path _folder = testing::TempDir() + "/vdr " + std::to_string(getpid());
};

TEST(HashValue, IsTheSameForEver) {
  const std::pair<std::string_view, std::uint32_t> cases[] = {
      {"", 0xBD49D10D}, {"abc", 0x251E4793}, {"Sudoku/Config", 0x7580C9CF}, {"\u0416", 0x9A8159B8}};
  for (const auto& [name, hash] : cases) EXPECT_EQ(HashValue(name), hash) << name;
}

std::map<std::string, std::string> FilesBelow(const Path& folder) {
  std::map<std::string, std::string> files;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
    if (entry.is_regular_file()) files[entry.path().lexically_relative(folder)] = *ReadText(entry.path());
  return files;
}

TEST_F(VdrTest, MapsOnlyWhatIsWholeInAPlainPackage) {
  const std::map<std::string, Bytes> resources{{"a", Bytes(5000, 1)}, {"b", {2, 3, 4}}};
  const Path plain = _folder / "plain.vdr", packed = _folder / "packed.vdr";
  std::string message;
  ASSERT_TRUE(PackResources(resources, plain, false, message) &&
              PackResources(resources, packed, true, message));
  for (const auto& [name, bytes] : resources)
    EXPECT_TRUE(std::ranges::equal(MapVdrResource(plain, name).value().bytes, bytes)) << name;
  EXPECT_FALSE(MapVdrResource(plain, "c"));
  EXPECT_FALSE(MapVdrResource(packed, "b"));
  std::filesystem::resize_file(plain, std::filesystem::file_size(plain) - 1);
  EXPECT_FALSE(MapVdrResource(plain, "b"));
}

TEST_F(VdrTest, GivesBackThePackedFolder) {
  Write("data/config.json", "{}");
  Write("data/levels/1", std::string(100'000, 'x'));
  Write("data/levels/2", "");
  Write("data/levels/.hidden", "no resource");
  Write("data/levels/deep er/\u0416.tar.gz", "abc");
  std::string message;
  for (const bool compress : {true, false}) {
    const Path package = _folder / "a.vdr";
    ASSERT_TRUE(PackFolder(_folder / "data", package, compress, message)) << message;
    VDRPackageParser parser;
    ASSERT_TRUE(parser.Initialize(package));
    EXPECT_EQ(parser.TryGetResourceString("levels/deep er/\u0416.tar"), "abc");
    EXPECT_EQ(parser.CategoryCount(HashValue("levels")), 3);
    ASSERT_TRUE(parser.UnpackByContentFile(_folder / "out"));

    auto unpacked = FilesBelow(_folder / "out");
    EXPECT_EQ(unpacked.erase("vdr_content.json"), 1u);
    auto packed = FilesBelow(_folder / "data");
    packed.erase("levels/.hidden");
    EXPECT_EQ(unpacked, packed);
    std::filesystem::remove_all(_folder / "out");
  }
}

TEST_F(VdrTest, RefusesTwoFilesOfOneName) {
  Write("data/a.json", "");
  Write("data/a.png", "");
  std::string message;
  EXPECT_FALSE(PackFolder(_folder / "data", _folder / "a.vdr", true, message));
  EXPECT_EQ(message, "/a.png and /a.json would have the same name hash");
}

TEST_F(VdrTest, PacksThroughTheProgram) {
  Write("data/a.txt", "abc");
  Write("vdrpacker/readme", "");  // a folder without the program
  const VDRDataPacker packer;
  std::string message;
  const std::pair<Path, std::string> cases[] = {{"", "Wrong VdrPacker Directory"},
                                                {_folder / "vdrpacker", "Can't Find VdrPacker"}};
  for (const auto& [programs, expected] : cases) {
    EXPECT_FALSE(packer.PackData(programs, _folder / "data", _folder / "out", message));
    EXPECT_EQ(message, expected);
  }
  EXPECT_FALSE(packer.PackData("", _folder / "none", _folder / "out", message));
  EXPECT_EQ(message, "Wrong VdrData Directory");

  ASSERT_TRUE(packer.PackData(base::ProgramFolder(), _folder / "data", _folder / "out", message)) << message;
  SingleResourceVdrPackageParser parser;
  ASSERT_TRUE(parser.Initialize(_folder / "out/data.vdr", "a"));
  EXPECT_EQ(parser.TryGetResourceString(), "abc");
  std::filesystem::remove(_folder / "data/a.txt");
  EXPECT_TRUE(packer.PackData(base::ProgramFolder(), _folder / "data", _folder / "out", message)) << message;
}

// Creates a package in the game's archive format, VDR. Each resource is given as the hash of its name, its
// position and its size.
Bytes Package(int dataType, const std::vector<std::array<std::uint32_t, 3>>& resources, const Bytes& data) {
  Bytes bytes{0xE4, 0x07, 0xE8, 0x03, static_cast<std::uint8_t>(dataType), 1, 0, 0, 0};
  const auto add = [&](std::uint32_t number) {
    for (int shift = 0; shift < 32; shift += 8) bytes.push_back(static_cast<std::uint8_t>(number >> shift));
  };
  add(static_cast<std::uint32_t>(resources.size()));
  add(HashValue("folder"));
  bytes.insert(bytes.end(), {7, 0});
  for (const auto& resource : resources)
    for (const std::uint32_t number : resource) add(number);
  bytes.insert(bytes.end(), data.begin(), data.end());
  return bytes;
}

constexpr VdrParserKind Kinds[] = {VdrParserKind::Full, VdrParserKind::Simple, VdrParserKind::Quick,
                                   VdrParserKind::CategorizedSimple, VdrParserKind::CategorizedQuick};

Bytes BytesOf(std::string_view text) {
  return Bytes(text.begin(), text.end());
}

// Reads a resource with each kind of parser and checks that they all return the same bytes.
std::optional<Bytes> ReadEverywhere(const Bytes& package, std::string_view name) {
  SingleResourceVdrPackageParser single;
  single.Initialize(package, name);
  for (const VdrParserKind kind : Kinds) {
    VDRPackageParser parser(kind);
    EXPECT_TRUE(parser.Initialize(package));
    EXPECT_EQ(parser.ResourceBytes(name), single.TryGetResourceBytes()) << name;
    EXPECT_EQ(parser.ResourceBytes(name), single.TryGetResourceBytes()) << "again";
  }
  return single.TryGetResourceBytes();
}

TEST(VdrReaders, AgreeOnPlainAndCompressedPackages) {
  // Two gzip members, one directly after the other. They contain "first" and "second!".
  const Bytes members{0x1F, 0x8B, 8,    0, 0,    0,    0,    0,    2,    3,    0x4B, 0xCB, 0x2C,
                      0x2A, 0x2E, 1,    0, 0x57, 0xEE, 0x71, 0x92, 5,    0,    0,    0,    0x1F,
                      0x8B, 8,    0,    0, 0,    0,    0,    2,    3,    0x2B, 0x4E, 0x4D, 0xCE,
                      0xCF, 0x4B, 0x51, 4, 0,    0x3E, 0x39, 0xB3, 0xAA, 7,    0,    0,    0};
  const std::uint32_t a = HashValue("a");
  const std::uint32_t b = HashValue("b");
  for (const Bytes& package : {Package(2, {{b, 25, 7}, {a, 0, 5}, {a, 25, 7}}, members),
                               Package(1, {{b, 5, 7}, {a, 0, 5}, {a, 5, 7}}, BytesOf("firstsecond!"))}) {
    EXPECT_EQ(ReadEverywhere(package, "a"), BytesOf("first"));
    EXPECT_EQ(ReadEverywhere(package, "b"), BytesOf("second!"));
    EXPECT_EQ(ReadEverywhere(package, "A"), std::nullopt);
    for (const VdrParserKind kind : Kinds) {
      VDRPackageParser parser(kind);
      ASSERT_TRUE(parser.Initialize(package));
      const bool keepsCategories = kind != VdrParserKind::Simple && kind != VdrParserKind::Quick;
      EXPECT_EQ(parser.CategoryCount(HashValue("folder")), keepsCategories ? 7 : -1);
      EXPECT_EQ(parser.CategoryCount(HashValue("none")), -1);
    }
  }
}

TEST(VdrReaders, LoseOnlyWhatIsDamaged) {
  const std::uint32_t a = HashValue("a");
  const std::uint32_t b = HashValue("b");
  const Bytes good = BytesOf("good");
  EXPECT_EQ(ReadEverywhere(Package(1, {{a, 0, 6}}, good), "a"), (Bytes{'g', 'o', 'o', 'd', 0, 0}));
  const Bytes liar = Package(1, {{a, 0, 0xFFFFFFFF}, {b, 0, 4}}, good);
  EXPECT_EQ(ReadEverywhere(liar, "a"), std::nullopt);
  EXPECT_EQ(ReadEverywhere(liar, "b"), good);
  EXPECT_EQ(ReadEverywhere(Package(2, {{a, 0, 4}}, good), "a"), std::nullopt);

  const Bytes empty = Package(1, {{a, 0, 0}}, good);
  VDRPackageParser parser;
  ASSERT_TRUE(parser.Initialize(empty));
  EXPECT_EQ(parser.ResourceBytes("a"), Bytes{});
  SingleResourceVdrPackageParser single;
  EXPECT_FALSE(single.Initialize(empty, "a"));
  EXPECT_TRUE(single.Initialize(empty, "b"));
}

TEST(VdrReaders, RefuseABombAndFindTheListOfNamesElsewhere) {
  const Bytes list = BytesOf(VdrContentData{.resources = {{"a", "/a.txt"}}}.ToJson());
  const auto length = static_cast<std::uint32_t>(list.size());
  for (const auto& [count, isBomb] : {std::pair{1, false}, {2, true}, {8000, true}}) {
    std::vector<std::array<std::uint32_t, 3>> resources(static_cast<std::size_t>(count), {1, 0, 10 << 20});
    resources.push_back({2, 0, length});
    for (const VdrParserKind kind : Kinds) {
      VDRPackageParser parser(kind);
      ASSERT_EQ(parser.Initialize(Package(1, resources, list)), !isBomb) << count;
      if (isBomb) continue;
      EXPECT_EQ(parser.FindContent().value().resources.at(0).path, "/a.txt");
    }
  }
}

TEST(VdrReaders, RefuseWhatIsNoPackage) {
  const std::uint32_t a = HashValue("a");
  const Bytes good = Package(1, {{a, 0, 1}, {a, 0, 1}}, {'x'});
  EXPECT_FALSE(ReadVdrFileHeader(OpenVdrBytes(std::span(good).first(13))));
  EXPECT_TRUE(ReadVdrFileHeader(OpenVdrBytes(std::span(good).first(14))));

  const auto changed = [&](std::size_t at, std::uint8_t to) {
    Bytes bytes = good;
    bytes[at] = to;
    return bytes;
  };
  struct Case {
    const char* what;
    Bytes package;
    bool opensInFull = false;
  };
  const Case cases[] = {
      {"nothing", {}},
      {"another definition", changed(0, 0)},
      {"another version", changed(2, 0)},
      {"more categories than bytes", changed(8, 0xFF)},
      {"more resources than bytes", changed(12, 0xFF)},
      {"no resources", Package(1, {}, Bytes(13)), true},
      {"nothing behind the headers", Bytes(good.begin(), good.end() - 1), true},
  };
  for (const auto& [what, package, opensInFull] : cases) {
    for (const VdrParserKind kind : Kinds)
      EXPECT_EQ(VDRPackageParser(kind).Initialize(package), kind == VdrParserKind::Full && opensInFull)
          << what;
    EXPECT_FALSE(SingleResourceVdrPackageParser().Initialize(package, "a")) << what;
  }
  EXPECT_FALSE(VDRPackageParser().Initialize(Path("/no/such/file")));
}

TEST(VdrContent, KeepsTheCountOfAFolderWithinAnInt) {
  const auto content = VdrContentData::FromJson(R"({"categories": [{"count": 3}, {"count": 1e30}]})");
  ASSERT_TRUE(content);
  EXPECT_EQ(content->categories.at(0).count, 3);
  EXPECT_EQ(content->categories.at(1).count, std::numeric_limits<int>::max());
}

TEST_F(VdrTest, UnpacksOnlyIntoItsFolder) {
  const VdrContentData content{.compress = false,
                               .resources = {{"vdr_content", "/list.json"}, {"a", "/../a.txt"}}};
  const std::string list = content.ToJson();
  const auto length = static_cast<std::uint32_t>(list.size());
  VDRPackageParser parser;
  ASSERT_TRUE(parser.Initialize(
      Package(1, {{HashValue("vdr_content"), 0, length}, {HashValue("a"), 0, 3}}, BytesOf(list))));
  EXPECT_FALSE(parser.UnpackByContentFile(_folder / "out"));
  EXPECT_TRUE(FileExists(_folder / "out/list.json"));
  EXPECT_FALSE(FileExists(_folder / "a.txt"));
  ASSERT_TRUE(parser.UnpackByHashes(_folder / "hashes"));
  EXPECT_EQ(ReadText(_folder / "hashes" / std::to_string(HashValue("a"))), list.substr(0, 3));
}

TEST(DataUtils, TakesPathsApart) {
  using namespace data_utils;
  EXPECT_EQ(GetDirectoryName("/a/packs/"), "packs");
  EXPECT_EQ(ToAssetsPath("/home/Assets/a/Assets/b"), "Assets/a/Assets/b");
  EXPECT_EQ(FileName("a/b.txt"), "b.txt");
  EXPECT_EQ(FileName("a"), "");
  EXPECT_EQ(SeparatePath("a/b/c"), (std::pair<std::string, std::string>("a/b", "c")));
}

}  // namespace
}  // namespace base
