// Tests invalid packages, and invalid pictures and sounds in them.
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

std::string PackageSeed(bool isCompressed) {
  const core::TemporaryFolder folder;
  std::string failure;
  PackResources({{"a", Bytes(40, 1)}, {"b/c", {2, 3}}}, folder.path / "package", isCompressed, failure);
  return ReadText(folder.path / "package").value();
}

bool ReadPackage(Input input) {
  IsDamagedVdr(OpenVdrBytes(input));
  VDRPackageParser parser(input.size() % 2 ? VdrParserKind::Full : VdrParserKind::CategorizedQuick);
  if (!parser.Initialize(Bytes(input.begin(), input.end()))) return false;
  parser.CategoryCount(HashValue("b"));
  parser.FindContent();
  parser.ResourceBytes("b/c");
  return parser.ResourceBytes("a").has_value();
}

bool ReadOneResource(Input input) {
  return SingleResourceVdrPackageParser().Initialize(input, "b/c");
}

// Decodes a PNG file. First corrects the checksum of each chunk, because changed bytes would otherwise be
// rejected before they are decoded.
bool ReadPng(Input input) {
  constexpr std::size_t Signature = 8, Frame = 12;
  Bytes png(input.begin(), input.end());
  for (std::size_t at = Signature, length = 0; at + Frame <= png.size(); at += Frame + length) {
    length = __builtin_bswap32(LoadNumber<std::uint32_t>(&png[at]));
    if (length > png.size() - at - Frame) break;
    StoreNumber(&png[at + 8 + length], __builtin_bswap32(Crc32({&png[at + 4], 4 + length})));
  }
  ReadPngScale(png);
  return engine::DecodeBitmap(png).has_value();
}

// A PVR file with 4 × 4 pixels, which form a single ETC1 block.
std::string PvrSeed() {
  constexpr std::uint32_t Words[]{0x03525650, 0, 6, 0, 0, 0, 4, 4, 1, 1, 1, 1, 0, 0, 0};
  return {reinterpret_cast<const char*>(Words), sizeof Words};
}
}  // namespace

std::vector<Reader> Readers() {
  const std::vector packages{PackageSeed(false), PackageSeed(true)};
  return {
      {"package", ReadPackage, packages},
      {"one resource", ReadOneResource, packages},
      {"list of names",
       [](Input input) { return VdrContentData::FromJson(AsText(input)).has_value(); },
       {VdrContentData{"p", true, {{"b", 1}}, {{"b/c", "/b/c.txt"}}}.ToJson()}},
      {"gzip", [](Input input) { return Decompress(input).has_value(); }, {SeedOf(Compress(Bytes(40, 1)))}},
      {"PNG", ReadPng, {test::CreatePng(5, 3)}},
      {"JPEG",
       [](Input input) { return engine::DecodeBitmap(input).has_value(); },
       {SeedFile("fuzz/seeds/gradient.jpg")}},
      {"PVR", [](Input input) { return core::PVRImage::Read(input).has_value(); }, {PvrSeed()}},
      {"WAV", [](Input input) { return engine::Sound::FromWav(input, "fuzzed") != nullptr; }, {WavSeed()}},
  };
}

}  // namespace fuzz
