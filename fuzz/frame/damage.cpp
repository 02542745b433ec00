#include "fuzz/frame/damage.h"

#include <algorithm>
#include <climits>

#include "base/gzip.h"
#include "base/little_endian.h"
#include "base/text.h"
#include "base/vdr/vdr_format.h"
#include "core/legacy/object_graph.h"
#include "fuzz/frame/container_tree.h"

namespace fuzz {

namespace {
using base::Random;
using core::Json;

constexpr std::int64_t OddNumbers[]{
    0, 0, 1, -1, -1, 2, 7, 13, 32, 255, 65535, 1'000'000, INT_MAX, INT_MIN, UINT_MAX, INT64_MAX, INT64_MIN};
constexpr double OddFractions[]{0.5, -0.5, 1e-30, 1e30, -1e30};
constexpr std::string_view OddTexts[]{"",
                                      " ",
                                      "0",
                                      "-1",
                                      "null",
                                      "true",
                                      "nan",
                                      "../../outside",
                                      "/",
                                      "./",
                                      "{0}{9}{",
                                      "<size=99999>x\n",
                                      "\xFF\xFE",
                                      "سودوكو 1",
                                      "13_2026",
                                      "9999-12-31T23:59:59Z",
                                      "0001-01-01T00:00:00Z"};

Json OddNumber(Random& random) {
  return OneIn(5, random) ? Json(AnyOf(OddFractions, random)) : Json(AnyOf(OddNumbers, random));
}

std::string OddText(Random& random) {
  return OneIn(20, random) ? std::string(3000, 'w') : std::string(AnyOf(OddTexts, random));
}

template <class List>
void DropOrDouble(List& list, Random& random) {
  if (list.empty()) return;
  const auto item = list.begin() + random.Range(0, static_cast<int>(list.size()));
  if (OneIn(3, random))
    list.insert(item, typename List::value_type(*item));
  else
    list.erase(item, OneIn(3, random) ? list.end() : item + 1);
}

// --- texts

std::vector<std::string_view> NumbersIn(std::string_view text) {
  constexpr std::string_view Digits = "0123456789";
  std::vector<std::string_view> numbers;
  for (std::size_t at = 0; (at = text.find_first_of(Digits, at)) != text.npos; at += numbers.back().size())
    numbers.push_back(text.substr(at, text.find_first_not_of(Digits, at) - at));
  return numbers;
}

std::vector<std::string_view> QuotedIn(std::string_view text) {
  std::vector<std::string_view> quoted;
  for (std::size_t at = 0; (at = text.find('"', at)) < text.size(); at += quoted.back().size() + 2)
    quoted.push_back(text.substr(at + 1, text.find('"', at + 1) - at - 1));
  return quoted;
}

std::string DamageText(std::string_view text, Random& random) {
  const auto replaced = [text](std::string_view part, std::string_view with) {
    return std::string(text).replace(static_cast<std::size_t>(part.data() - text.data()), part.size(), with);
  };
  if (const auto numbers = NumbersIn(text); !numbers.empty() && OneIn(2, random)) {
    const std::string_view number = AnyOf(numbers, random);
    return replaced(number, OddNumber(random).ToText());
  }
  // Half of the time, replace the value with another quoted value from the same text. It is often an existing
  // name, but of the wrong kind.
  if (const auto quoted = QuotedIn(text); !quoted.empty() && !OneIn(3, random)) {
    const std::string_view value = AnyOf(quoted, random);
    return replaced(value, OneIn(2, random) ? std::string(AnyOf(quoted, random)) : OddText(random));
  }
  std::vector<std::string> lines = base::Split(text, '\n');
  if (lines.size() < 2) return OddText(random);
  DropOrDouble(lines, random);
  std::string joined;
  for (const std::string& line : lines) joined += line + '\n';
  return joined;
}

// --- bytes

// Cuts off the end or changes a byte, mostly near the start, where sizes are stored.
std::string DamageBytes(std::string bytes, Random& random) {
  const int size = static_cast<int>(bytes.size());
  const auto at = static_cast<std::size_t>(random.Range(0, OneIn(3, random) ? size : std::min(size, 48)));
  if (bytes.empty() || OneIn(4, random)) return bytes.substr(0, at);
  bytes[at] = static_cast<char>(AnyOf(OddNumbers, random));
  return bytes;
}

// Damages one resource of a package. The damaged version is added at the end, and the resource's header is
// changed to refer to it.
std::string DamagePackage(std::string package, const base::VDRFileHeader& file, Random& random) {
  using namespace base;
  const std::uint64_t table =
      VDRFileHeader::Size + std::uint64_t{file.categories_count} * VDRCategoryHeader::Size;
  const std::uint64_t data = table + std::uint64_t{file.resources_count} * VDRResourceHeader::Size;
  if (data >= package.size() || file.resources_count == 0) return package;
  std::uint8_t* header = nullptr;
  std::optional<Bytes> content;
  // Most resources of a pack are pictures. Prefer other resources, because more can go wrong with them.
  for (int tries = 0; tries < 6 && (!content || AsText(*content).starts_with("\x89PNG")); ++tries) {
    header = reinterpret_cast<std::uint8_t*>(package.data()) + table +
             VDRResourceHeader::Size * (random.Next() % file.resources_count);
    content =
        ReadVdrResource(OpenVdrBytes(AsBytes(package)), file.data_type, data,
                        {0, LoadNumber<std::uint32_t>(header + 4), LoadNumber<std::uint32_t>(header + 8)});
  }
  if (!content || content->size() > package.size() * 100) return package;
  const std::string damaged = Damage(AsText(*content), random);
  StoreNumber(header + 4, static_cast<std::uint32_t>(package.size() - data));
  StoreNumber(header + 8, static_cast<std::uint32_t>(damaged.size()));
  if (file.data_type == VDRDataType::TYPE_UNCOMPRESSED) return package + damaged;
  return package.append(AsText(Compress(AsBytes(damaged))));
}

// --- JSON trees

Json::List DamageList(Json::List items, Random& random) {
  if (items.empty() || OneIn(5, random)) {
    DropOrDouble(items, random);
  } else if (OneIn(3, random)) {
    // Damage all items in the same way, because the game may use only one item of a long list.
    const std::uint64_t seed = random.Next();
    for (Json& item : items) {
      Random same(seed);
      item = DamageValue(item, same);
    }
  } else {
    Json& item = AnyOf(items, random);
    item = DamageValue(item, random);
  }
  return items;
}

Json::Object DamageObject(Json::Object members, Random& random) {
  if (members.empty() || OneIn(12, random)) {
    DropOrDouble(members, random);
    return members;
  }
  // If the chosen member contains no other values, choose again, because most data is inside nested objects
  // and lists.
  Json* member = &AnyOf(members, random).second;
  if (member->Items().empty() && member->Members().empty()) member = &AnyOf(members, random).second;
  *member = DamageValue(*member, random);
  return members;
}
}  // namespace

Json DamageValue(const Json& value, Random& random) {
  if (OneIn(25, random) || value.IsNull()) {
    const Json others[]{Json(),          Json(),        true,          OddNumber(random),
                        OddText(random), Json::List(1), Json::Object()};
    return AnyOf(others, random);
  }
  if (value.IsList()) return DamageList(value.Items(), random);
  if (value.IsObject()) return DamageObject(value.Members(), random);
  if (value.IsText()) return Damage(*value.AsText(), random);
  if (!value.IsNumber()) return !value.AsBool().value();
  if (!value.IsInteger() || !OneIn(4, random)) return OddNumber(random);
  constexpr std::int64_t Day = 86400, Steps[]{-1, 1, -Day, Day, -400 * Day, 400 * Day};
  return std::clamp<std::int64_t>(*value.AsInteger(), INT64_MIN / 2, INT64_MAX / 2) + AnyOf(Steps, random);
}

std::string InMilliseconds(std::string_view text) {
  std::string later;
  for (const std::string_view number : NumbersIn(text)) {
    const char* const end = number.data() + number.size();
    later.append(text.data(), end);
    text.remove_prefix(static_cast<std::size_t>(end - text.data()));
    if (number.size() == 10) later += "000";
  }
  return later.append(text);
}

std::string Damage(std::string_view content, Random& random) {
  const auto bytes = base::AsBytes(content);
  const auto damage = [&random](const Json& tree) { return DamageValue(tree, random); };
  if (const auto header = base::ReadVdrFileHeader(base::OpenVdrBytes(bytes)))
    return DamagePackage(std::string(content), *header, random);
  if (auto container = ChangeContainer(content, damage)) return *std::move(container);
  if (content.starts_with('\0'))
    if (const auto graph = core::ReadObjectGraph(bytes))
      return std::string(base::AsText(core::WriteObjectGraph(damage(*graph))));
  if (content.starts_with('{') || content.starts_with('['))
    if (const auto json = Json::Parse(content)) return damage(*json).ToText();
  const bool isText = content.find('\0') == content.npos;
  return isText ? DamageText(content, random) : DamageBytes(std::string(content), random);
}

}  // namespace fuzz
