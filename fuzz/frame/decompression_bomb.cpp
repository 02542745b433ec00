#include "fuzz/frame/decompression_bomb.h"

#include <map>

#include "base/gzip.h"
#include "base/little_endian.h"
#include "base/vdr/vdr_format.h"
#include "fuzz/frame/damage.h"

namespace fuzz {

namespace {
constexpr std::size_t SignatureSize = 4;  // the first bytes of a package
constexpr int MaxAddedResources = 3000;
constexpr std::size_t TextSizes[]{3 << 20, 120 << 20};

// Text that consists of `start`, followed by many copies of `repeated`.
struct RepeatedPattern {
  std::string_view start;
  std::string_view repeated;
};

// Most of these texts take up far more memory after parsing than as plain text.
constexpr RepeatedPattern Patterns[]{
    {"[", "[],"}, {R"({"resources": [)", "{},"}, {"<node>", "<b/>"}, {"", " "}};

struct CompressedText {
  std::uint32_t uncompressedSize = 0;
  std::string compressed;
};

// Returns a random compressed text. The texts are cached, because compressing one takes a second.
const CompressedText& ChooseHugeText(base::Random& random) {
  static std::map<std::pair<std::string_view, std::size_t>, CompressedText> cachedTexts;
  const RepeatedPattern& pattern = ChooseFrom(Patterns, random);
  const std::size_t size = ChooseFrom(TextSizes, random);
  CompressedText& hugeText = cachedTexts[{pattern.start, size}];
  const bool isCached = hugeText.uncompressedSize > 0;
  if (isCached) return hugeText;
  std::string text(pattern.start);
  while (text.size() < size) text += pattern.repeated;
  hugeText.uncompressedSize = static_cast<std::uint32_t>(text.size());
  hugeText.compressed = base::AsText(base::Compress(base::AsBytes(text)));
  return hugeText;
}

void AppendNumber(std::string& bytes, std::uint32_t number) {
  std::array<std::uint8_t, sizeof number> numberBytes;
  base::StoreNumber(numberBytes.data(), number);
  bytes += base::AsText(numberBytes);
}

void AppendResourceHeader(std::string& bytes, const base::VDRResourceHeader& resource) {
  AppendNumber(bytes, resource.hash_name);
  AppendNumber(bytes, resource.offset);
  AppendNumber(bytes, resource.length);
}

std::vector<base::VDRResourceHeader> ReadResourceHeaders(const base::PackageSource& source, std::size_t start,
                                                         std::uint32_t count) {
  std::vector<base::VDRResourceHeader> resources;
  const auto addResource = [&](const base::VDRResourceHeader& resource) {
    resources.push_back(resource);
    return base::HeaderVisit::Continue;
  };
  base::VisitPackageHeaders(source, start, count, addResource);
  return resources;
}
}  // namespace

std::string AddDecompressionBomb(std::string_view package, base::Random& random) {
  using namespace base;
  const PackageSource source = OpenPackageBytes(AsBytes(package));
  const auto file = ReadPackageHeader(source);
  if (!file) return std::string(package);

  const std::size_t resourceHeadersStart =
      VDRFileHeader::Size + file->categories_count * VDRCategoryHeader::Size;
  std::vector<VDRResourceHeader> resources =
      ReadResourceHeaders(source, resourceHeadersStart, file->resources_count);
  const std::size_t oldDataStart = resourceHeadersStart + resources.size() * VDRResourceHeader::Size;

  const CompressedText& hugeText = ChooseHugeText(random);
  std::string data = hugeText.compressed;
  const std::uint32_t hugeTextOffset = 0;
  for (VDRResourceHeader& resource : resources) {
    const auto content = ReadPackageResource(source, file->data_type, oldDataStart, resource);
    // Sometimes rename the resource. If it is the package's content list, the game then searches all
    // resources for it.
    if (OneIn(3, random)) resource.hash_name = static_cast<std::uint32_t>(random.Next());
    if (!content || OneIn(2, random)) {
      resource.offset = hugeTextOffset;
      resource.length = hugeText.uncompressedSize;
    } else {
      resource.offset = static_cast<std::uint32_t>(data.size());
      data += AsText(Compress(*content));
    }
  }
  // Add more resources only half of the time, or else the game might never get to the huge text.
  const int addedResources = OneIn(2, random) ? 0 : MaxAddedResources;
  for (int i = 0; i < addedResources; ++i)
    resources.push_back({.hash_name = static_cast<std::uint32_t>(random.Next()),
                         .offset = hugeTextOffset,
                         .length = hugeText.uncompressedSize});

  const std::string_view categoryHeaders =
      package.substr(VDRFileHeader::Size, resourceHeadersStart - VDRFileHeader::Size);
  std::string bomb(package.substr(0, SignatureSize));
  bomb += static_cast<char>(VDRDataType::TYPE_COMPRESSED);
  AppendNumber(bomb, file->categories_count);
  AppendNumber(bomb, static_cast<std::uint32_t>(resources.size()));
  bomb += categoryHeaders;
  for (const VDRResourceHeader& resource : resources) AppendResourceHeader(bomb, resource);
  return bomb + data;
}

}  // namespace fuzz
