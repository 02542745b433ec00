#include "fuzz/frame/bomb.h"

#include <map>

#include "base/gzip.h"
#include "base/little_endian.h"
#include "base/vdr/vdr_format.h"
#include "fuzz/frame/damage.h"

namespace fuzz {

namespace {
constexpr int MoreResources = 3000;
constexpr std::size_t Sizes[]{3 << 20, 120 << 20};

// Each text consists of a beginning and a part that is repeated. Most of these texts need far more memory
// than their own length when they are parsed.
constexpr std::pair<std::string_view, std::string_view> Forms[]{
    {"[", "[],"}, {R"({"resources": [)", "{},"}, {"<node>", "<b/>"}, {"", " "}};

struct Bomb {
  std::uint32_t length = 0;
  std::string compressed;
};

// Returns a random text in compressed form. Each text is only created once, because compressing it takes a
// second.
const Bomb& AnyBomb(base::Random& random) {
  static std::map<std::pair<std::string_view, std::size_t>, Bomb> made;
  const auto& [start, piece] = AnyOf(Forms, random);
  const std::size_t size = AnyOf(Sizes, random);
  Bomb& bomb = made[{start, size}];
  if (bomb.length > 0) return bomb;
  std::string text(start);
  while (text.size() < size) text += piece;
  bomb.length = static_cast<std::uint32_t>(text.size());
  bomb.compressed = base::AsText(base::Compress(base::AsBytes(text)));
  return bomb;
}
}  // namespace

std::string WithBomb(std::string_view package, base::Random& random) {
  using namespace base;
  const VdrSource source = OpenVdrBytes(AsBytes(package));
  const auto file = ReadVdrFileHeader(source);
  if (!file) return std::string(package);

  const std::size_t table = VDRFileHeader::Size + file->categories_count * VDRCategoryHeader::Size;
  std::vector<VDRResourceHeader> resources;
  ReadVdrHeaders(source, table, file->resources_count, [&](const VDRResourceHeader& resource) {
    resources.push_back(resource);
    return HeaderVisit::Continue;
  });
  const std::size_t oldData = table + resources.size() * VDRResourceHeader::Size;

  const auto& [length, compressed] = AnyBomb(random);
  std::string data = compressed;
  for (VDRResourceHeader& resource : resources) {
    const auto bytes = ReadVdrResource(source, file->data_type, oldData, resource);
    // Sometimes change the resource's name. If this was the list of names, the game has to search all
    // resources for names from now on.
    if (OneIn(3, random)) resource.hash_name = static_cast<std::uint32_t>(random.Next());
    if (!bytes || OneIn(2, random)) {
      resource = {resource.hash_name, 0, length};
      continue;
    }
    resource.offset = static_cast<std::uint32_t>(data.size());
    data += AsText(Compress(*bytes));
  }
  // Add more resources only half of the time. If a reader looks at each resource, it takes too long and never
  // gets to the text.
  for (int more = OneIn(2, random) ? 0 : MoreResources; more > 0; --more)
    resources.push_back({static_cast<std::uint32_t>(random.Next()), 0, length});

  std::string bomb(package.substr(0, 4));
  bomb += static_cast<char>(VDRDataType::TYPE_COMPRESSED);
  const auto add = [&bomb](std::uint32_t number) {
    std::array<std::uint8_t, sizeof number> bytes;
    StoreNumber(bytes.data(), number);
    bomb += AsText(bytes);
  };
  add(file->categories_count);
  add(static_cast<std::uint32_t>(resources.size()));
  bomb += package.substr(VDRFileHeader::Size, table - VDRFileHeader::Size);
  for (const VDRResourceHeader& resource : resources)
    for (const std::uint32_t number : {resource.hash_name, resource.offset, resource.length}) add(number);
  return bomb + data;
}

}  // namespace fuzz
