// Feeds malformed packages, pictures and sounds to the code that reads them.
#include "base/checksum.h"
#include "base/gzip.h"
#include "base/little_endian.h"
#include "base/png_scale.h"
#include "base/vdr/single_resource_vdr_package_parser.h"
#include "base/vdr/vdr_check.h"
#include "base/vdr/vdr_package_parser.h"
#include "core/legacy/pvr_image.h"
#include "engine/audio/sound.h"
#include "fuzz/frame/media_seeds.h"

namespace fuzz {

namespace {
using namespace base;

// The resources of the valid packages.
constexpr const char* TopLevelResource = "a";
constexpr const char* ResourceFolder = "b";
constexpr const char* ResourceInFolder = "b/c";

std::string CreatePackageSeed(bool isCompressed) {
  const core::TemporaryFolder folder;
  const Path packageFile = folder.path / "package";
  std::string error;
  PackResources({{TopLevelResource, Bytes(40, 1)}, {ResourceInFolder, {2, 3}}}, packageFile, isCompressed,
                error);
  return ReadText(packageFile).value();
}

bool ReadPackage(FuzzInput input) {
  // The fuzzer changes the size of its inputs, so this tests both parsers.
  const bool testsQuickParser = input.size() % 2 == 0;
  VDRPackageParser parser(testsQuickParser ? PackageParserKind::CategorizedQuick : PackageParserKind::Full);
  if (!parser.Initialize(Bytes(input.begin(), input.end()))) return false;
  parser.CategoryCount(HashValue(ResourceFolder));
  parser.FindContent();
  parser.ResourceBytes(ResourceInFolder);
  return parser.ResourceBytes(TopLevelResource).has_value();
}

bool ReadOneResource(FuzzInput input) {
  return SingleResourceVdrPackageParser().Initialize(input, ResourceInFolder);
}

// Each chunk of a PNG file consists of the length of its data, its type, the data and a checksum.
void CorrectPngChecksums(Bytes& png) {
  constexpr std::size_t SignatureSize = 8, LengthSize = 4, TypeSize = 4, ChecksumSize = 4;
  constexpr std::size_t EmptyChunkSize = LengthSize + TypeSize + ChecksumSize;
  std::size_t chunk = SignatureSize;
  while (chunk + EmptyChunkSize <= png.size()) {
    const std::size_t dataLength = __builtin_bswap32(LoadNumber<std::uint32_t>(&png[chunk]));
    if (dataLength > png.size() - chunk - EmptyChunkSize) return;
    const std::size_t type = chunk + LengthSize, checksum = type + TypeSize + dataLength;
    StoreNumber(&png[checksum], __builtin_bswap32(Crc32({&png[type], TypeSize + dataLength})));
    chunk = checksum + ChecksumSize;
  }
}

// Decodes a PNG file. Corrects its checksums first, or else the decoder would reject every changed file.
bool ReadPng(FuzzInput input) {
  Bytes png(input.begin(), input.end());
  CorrectPngChecksums(png);
  ReadPngScale(png);
  return engine::DecodeBitmap(png).has_value();
}

// A PVR file with 4 × 4 pixels, which form a single ETC1 block.
std::string CreatePvrSeed() {
  constexpr std::uint32_t Words[]{0x03525650, 0, 6, 0, 0, 0, 4, 4, 1, 1, 1, 1, 0, 0, 0};
  return {reinterpret_cast<const char*>(Words), sizeof Words};
}
}  // namespace

std::vector<FuzzTarget> ListFuzzTargets() {
  const std::string uncompressedPackage = CreatePackageSeed(false),
                    compressedPackage = CreatePackageSeed(true);
  const std::vector packages{uncompressedPackage, compressedPackage};
  const VdrContentData listOfNames{
      .package_name = "p", .compress = true, .categories = {{"b", 1}}, .resources = {{"b/c", "/b/c.txt"}}};
  return {
      {"package", ReadPackage, packages},
      {"check of a package", [](FuzzInput input) { return IsIntactPackage(OpenPackageBytes(input)); },
       packages},
      {"one resource", ReadOneResource, packages},
      {"list of names",
       [](FuzzInput input) { return VdrContentData::FromJson(AsText(input)).has_value(); },
       {listOfNames.ToJson()}},
      {"gzip",
       [](FuzzInput input) { return Decompress(input).has_value(); },
       {ToFuzzerSeed(Compress(Bytes(40, 1)))}},
      {"PNG", ReadPng, {test::CreatePng(5, 3)}},
      {"JPEG",
       [](FuzzInput input) { return engine::DecodeBitmap(input).has_value(); },
       {ReadSeedFile("fuzz/seeds/gradient.jpg")}},
      {"PVR", [](FuzzInput input) { return core::PVRImage::Read(input).has_value(); }, {CreatePvrSeed()}},
      {"WAV",
       [](FuzzInput input) { return engine::Sound::FromWav(input, "fuzzed") != nullptr; },
       {CreateWavSeed()}},
  };
}

}  // namespace fuzz
