#include "fuzz/frame/damage.h"

#include <algorithm>
#include <climits>

#include "base/gzip.h"
#include "base/little_endian.h"
#include "base/text.h"
#include "base/vdr/vdr_format.h"
#include "core/legacy/object_graph.h"
#include "fuzz/frame/serialized_record.h"

namespace fuzz {

namespace {
using base::Random;
using core::Json;

constexpr std::int64_t UnexpectedNumbers[]{
    0, 0, 1, -1, -1, 2, 7, 13, 32, 255, 65535, 1'000'000, INT_MAX, INT_MIN, UINT_MAX, INT64_MAX, INT64_MIN};
constexpr double UnexpectedFractions[]{0.5, -0.5, 1e-30, 1e30, -1e30};
constexpr std::string_view UnexpectedTexts[]{"",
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

Json ChooseUnexpectedNumber(Random& random) {
  return OneIn(5, random) ? Json(ChooseFrom(UnexpectedFractions, random))
                          : Json(ChooseFrom(UnexpectedNumbers, random));
}

std::string ChooseUnexpectedText(Random& random) {
  return OneIn(20, random) ? std::string(3000, 'w') : std::string(ChooseFrom(UnexpectedTexts, random));
}

template <class List>
void DuplicateOrRemoveItems(List& list, Random& random) {
  if (list.empty()) return;
  const auto item = list.begin() + random.Range(0, static_cast<int>(list.size()));
  if (OneIn(3, random)) {
    list.insert(item, typename List::value_type(*item));
  } else {
    const bool removesAllFollowing = OneIn(3, random);
    list.erase(item, removesAllFollowing ? list.end() : item + 1);
  }
}

// --- text

std::vector<std::string_view> FindNumbers(std::string_view text) {
  constexpr std::string_view Digits = "0123456789";
  std::vector<std::string_view> numbers;
  std::size_t start = text.find_first_of(Digits);
  while (start != text.npos) {
    const std::size_t end = std::min(text.find_first_not_of(Digits, start), text.size());
    numbers.push_back(text.substr(start, end - start));
    start = text.find_first_of(Digits, end);
  }
  return numbers;
}

std::vector<std::string_view> FindQuotedTexts(std::string_view text) {
  std::vector<std::string_view> quotedTexts;
  std::size_t openingQuote = text.find('"');
  while (openingQuote != text.npos) {
    const std::size_t start = openingQuote + 1, closingQuote = std::min(text.find('"', start), text.size());
    quotedTexts.push_back(text.substr(start, closingQuote - start));
    openingQuote = text.find('"', closingQuote + 1);
  }
  return quotedTexts;
}

// `part` must be a view into `text`.
std::string ReplacePart(std::string_view text, std::string_view part, std::string_view replacement) {
  const auto partStart = static_cast<std::size_t>(part.data() - text.data());
  return std::string(text).replace(partStart, part.size(), replacement);
}

std::string ReplaceNumber(std::string_view text, const std::vector<std::string_view>& numbers,
                          Random& random) {
  const std::string_view number = ChooseFrom(numbers, random);
  return ReplacePart(text, number, ChooseUnexpectedNumber(random).ToText());
}

std::string ReplaceQuotedText(std::string_view text, const std::vector<std::string_view>& quotedTexts,
                              Random& random) {
  const std::string_view quotedText = ChooseFrom(quotedTexts, random);
  // Another string from the same file is often a valid name of the wrong thing, for example of a colour
  // instead of a picture.
  const bool usesExistingText = OneIn(2, random);
  if (usesExistingText) return ReplacePart(text, quotedText, ChooseFrom(quotedTexts, random));
  return ReplacePart(text, quotedText, ChooseUnexpectedText(random));
}

std::string DuplicateOrRemoveLines(std::string_view text, Random& random) {
  std::vector<std::string> lines = base::Split(text, '\n');
  if (lines.size() < 2) return ChooseUnexpectedText(random);
  DuplicateOrRemoveItems(lines, random);
  std::string joined;
  for (const std::string& line : lines) joined += line + '\n';
  return joined;
}

std::string DamageText(std::string_view text, Random& random) {
  const std::vector<std::string_view> numbers = FindNumbers(text);
  const bool replacesNumber = !numbers.empty() && OneIn(2, random);
  if (replacesNumber) return ReplaceNumber(text, numbers, random);
  const std::vector<std::string_view> quotedTexts = FindQuotedTexts(text);
  const bool replacesQuotedText = !quotedTexts.empty() && !OneIn(3, random);
  if (replacesQuotedText) return ReplaceQuotedText(text, quotedTexts, random);
  return DuplicateOrRemoveLines(text, random);
}

// --- bytes

// Cuts off the end or changes a byte, mostly near the start, where sizes are stored.
std::string DamageBytes(std::string bytes, Random& random) {
  constexpr int HeaderSize = 48;
  const int size = static_cast<int>(bytes.size());
  const int endOfDamage = OneIn(3, random) ? size : std::min(size, HeaderSize);
  const auto position = static_cast<std::size_t>(random.Range(0, endOfDamage));
  if (bytes.empty() || OneIn(4, random)) return bytes.substr(0, position);
  bytes[position] = static_cast<char>(ChooseFrom(UnexpectedNumbers, random));
  return bytes;
}

// Damages one resource of a package. Adds the damaged version at the end, and makes the resource's header
// refer to it.
std::string DamagePackage(std::string package, const base::VDRFileHeader& file, Random& random) {
  using namespace base;
  constexpr int MaxTries = 6;
  constexpr std::size_t MaxUnpackingFactor = 100;  // don't unpack decompression bombs
  const std::uint64_t resourceHeadersStart =
      VDRFileHeader::Size + std::uint64_t{file.categories_count} * VDRCategoryHeader::Size;
  const std::uint64_t dataStart =
      resourceHeadersStart + std::uint64_t{file.resources_count} * VDRResourceHeader::Size;
  if (dataStart >= package.size() || file.resources_count == 0) return package;

  std::uint8_t *offsetField = nullptr, *lengthField = nullptr;
  std::optional<Bytes> content;
  // Most resources are pictures. Prefer others, because damaging them is more likely to reveal bugs.
  const auto isPicture = [](const Bytes& bytes) { return AsText(bytes).starts_with("\x89PNG"); };
  for (int tries = 0; tries < MaxTries && (!content || isPicture(*content)); ++tries) {
    const std::uint64_t resourceIndex = random.Next() % file.resources_count;
    std::uint8_t* const header = reinterpret_cast<std::uint8_t*>(package.data()) + resourceHeadersStart +
                                 VDRResourceHeader::Size * resourceIndex;
    offsetField = header + 4;
    lengthField = header + 8;
    const VDRResourceHeader resource{.offset = LoadNumber<std::uint32_t>(offsetField),
                                     .length = LoadNumber<std::uint32_t>(lengthField)};
    content = ReadPackageResource(OpenPackageBytes(AsBytes(package)), file.data_type, dataStart, resource);
  }
  if (!content || content->size() > package.size() * MaxUnpackingFactor) return package;

  const std::string damaged = Damage(AsText(*content), random);
  StoreNumber(offsetField, static_cast<std::uint32_t>(package.size() - dataStart));
  StoreNumber(lengthField, static_cast<std::uint32_t>(damaged.size()));
  if (file.data_type == VDRDataType::TYPE_UNCOMPRESSED) return package + damaged;
  return package.append(AsText(Compress(AsBytes(damaged))));
}

// --- JSON trees

Json::List DamageList(Json::List items, Random& random) {
  if (items.empty() || OneIn(5, random)) {
    DuplicateOrRemoveItems(items, random);
  } else if (OneIn(3, random)) {
    // Damage all items in the same way. If only one item of a long list were damaged, the game might not use
    // it.
    const std::uint64_t seed = random.Next();
    for (Json& item : items) {
      Random sameRandom(seed);
      item = DamageValue(item, sameRandom);
    }
  } else {
    Json& item = ChooseFrom(items, random);
    item = DamageValue(item, random);
  }
  return items;
}

// Returns the value of a random member. Prefers lists and objects, because they contain most of the data.
Json& ChooseValueAndPreferNestedData(Json::Object& members, Random& random) {
  Json& firstChoice = ChooseFrom(members, random).second;
  const bool containsOtherValues = !firstChoice.Items().empty() || !firstChoice.Members().empty();
  return containsOtherValues ? firstChoice : ChooseFrom(members, random).second;
}

Json::Object DamageObject(Json::Object members, Random& random) {
  if (members.empty() || OneIn(12, random)) {
    DuplicateOrRemoveItems(members, random);
    return members;
  }
  Json& value = ChooseValueAndPreferNestedData(members, random);
  value = DamageValue(value, random);
  return members;
}

// Converts the content to JSON, damages a value and converts the result back. Returns std::nullopt unless the
// content is a serialized record, an object graph or a JSON object or list.
std::optional<std::string> DamageAsJson(std::string_view content, Random& random) {
  const auto damageTree = [&random](const Json& tree) { return DamageValue(tree, random); };
  if (auto damagedRecord = ChangeSerializedRecord(content, damageTree)) return damagedRecord;
  if (content.starts_with('\0')) {
    const std::optional<Json> graph = core::ReadObjectGraph(base::AsBytes(content));
    if (graph) return std::string(base::AsText(core::WriteObjectGraph(damageTree(*graph))));
  }
  if (content.starts_with('{') || content.starts_with('[')) {
    const std::optional<Json> json = Json::Parse(content);
    if (json) return damageTree(*json).ToText();
  }
  return std::nullopt;
}

Json CreateValueOfAnyType(Random& random) {
  const auto null = Json();
  const Json valuesOfAllTypes[]{
      null,          null,          true, ChooseUnexpectedNumber(random), ChooseUnexpectedText(random),
      Json::List(1), Json::Object()};
  return ChooseFrom(valuesOfAllTypes, random);
}

// Usually replaces the number. Sometimes only changes it by 1, or moves a time by a day or by about a year.
Json DamageNumber(const Json& number, Random& random) {
  const bool changesSlightly = number.IsInteger() && OneIn(4, random);
  if (!changesSlightly) return ChooseUnexpectedNumber(random);
  constexpr std::int64_t Day = 86400, Changes[]{-1, 1, -Day, Day, -400 * Day, 400 * Day};
  const auto withoutOverflow = std::clamp<std::int64_t>(*number.AsInteger(), INT64_MIN / 2, INT64_MAX / 2);
  return withoutOverflow + ChooseFrom(Changes, random);
}
}  // namespace

Json DamageValue(const Json& value, Random& random) {
  const bool changesType = OneIn(25, random);
  if (changesType || value.IsNull()) return CreateValueOfAnyType(random);
  if (value.IsList()) return DamageList(value.Items(), random);
  if (value.IsObject()) return DamageObject(value.Members(), random);
  if (value.IsText()) return Damage(*value.AsText(), random);
  if (value.IsNumber()) return DamageNumber(value, random);
  return !value.AsBool().value();
}

std::string ConvertTimesToMilliseconds(std::string_view text) {
  constexpr std::size_t DigitsOfUnixTime = 10;
  std::string converted;
  std::string_view remainingText = text;
  for (const std::string_view number : FindNumbers(text)) {
    const char* const numberEnd = number.data() + number.size();
    converted.append(remainingText.data(), numberEnd);
    remainingText.remove_prefix(static_cast<std::size_t>(numberEnd - remainingText.data()));
    if (number.size() == DigitsOfUnixTime) converted += "000";
  }
  return converted.append(remainingText);
}

std::string Damage(std::string_view content, Random& random) {
  const auto packageHeader = base::ReadPackageHeader(base::OpenPackageBytes(base::AsBytes(content)));
  if (packageHeader) return DamagePackage(std::string(content), *packageHeader, random);
  if (auto damagedJson = DamageAsJson(content, random)) return *std::move(damagedJson);
  const bool isText = content.find('\0') == content.npos;
  return isText ? DamageText(content, random) : DamageBytes(std::string(content), random);
}

}  // namespace fuzz
