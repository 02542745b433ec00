/*
 * Cuts substrings out of text with tags, using positions that don't count the tags, and keeps the
 * formatting of the piece intact. The constructor splits the text into runs between tags, and
 * ToOriginalIndex uses these to convert a position to one in the original. Substring then adds the
 * tags that were opened before the piece and those that are closed after it. All positions count
 * code points, not bytes.
 */
#include "ui/texts/rich_tagged_string.h"

#include <algorithm>
#include <stdexcept>

#include "base/text.h"

namespace ui {

namespace {
// Returns the end of the tag that begins at `start`, or `start` if there is no tag.
std::size_t FindEndOfTag(std::u32string_view text, std::size_t start) {
  // A '<' without a later '>' is ordinary text, and so is "<>", because a tag needs at least one
  // character inside. This agrees with the minimum of three characters that RichTextTag demands.
  const std::size_t end = text[start] == '<' ? text.find('>', start) : std::u32string_view::npos;
  return end == std::u32string_view::npos || end < start + 2 ? start : end + 1;
}

struct TagRange {
  std::size_t start;
  std::size_t end;
};

std::vector<TagRange> FindTagRanges(std::u32string_view text) {
  std::vector<TagRange> tags;
  for (std::size_t i = 0; i < text.size();) {
    const std::size_t end = FindEndOfTag(text, i);
    if (end > i) tags.push_back({i, end});
    // If there is no tag at i, end equals i, and the maximum moves on by one character so that the
    // loop can't get stuck.
    i = std::max(end, i + 1);
  }
  return tags;
}

std::vector<RichTextTag> GetNotPairedTagsFromString(std::u32string_view original) {
  std::vector<RichTextTag> tags = RichTaggedString::GetAllFromString(original);
  for (std::size_t i = 0; i < tags.size();) {
    const auto tag = tags.begin() + static_cast<std::ptrdiff_t>(i);
    // Looks for the next later tag of the same type and removes both. In "<b><i></b>", the first
    // and last tags cancel out and "<i>" remains.
    const auto partner = std::find_if(std::next(tag), tags.end(),
                                      [&](const RichTextTag& other) { return tag->IsSameTagType(other); });
    if (partner == tags.end()) {
      ++i;
    } else {
      // The partner comes later in the vector, so erasing it first keeps `tag` valid. Afterwards i
      // stays the same, because the next tag has moved to this position.
      tags.erase(partner);
      tags.erase(tag);
    }
  }
  return tags;
}
}  // namespace

RichTextTag::RichTextTag(std::u32string tag) : _tag(std::move(tag)) {
  if (_tag.size() < 3 || _tag.front() != '<' || _tag.back() != '>')
    throw std::invalid_argument("[RichTextTag] tag is not valid");
}

// Returns the bare name, so that opening and closing tags can be compared: both "<size=20>" and
// "</size>" give "size".
std::u32string RichTextTag::GetBody() const {
  std::u32string body = _tag.substr(0, _tag.find_first_of(U"=>"));
  std::erase_if(body, [](char32_t c) { return c == '<' || c == '/'; });
  return body;
}

bool RichTextTag::IsColorTag() const {
  return _tag[1] == '#' || _tag.find(U"color") != std::u32string::npos;
}

bool RichTextTag::IsSameTagType(const RichTextTag& other) const {
  // Colors need their own rule because "<#ff0000>" is closed by "</color>", and their bodies
  // differ.
  if (IsColorTag() || other.IsColorTag()) return IsColorTag() && other.IsColorTag();
  return GetBody() == other.GetBody();
}

std::u32string RichTextTag::GetCloseTag() const {
  return U"</" + (IsColorTag() ? U"color" : GetBody()) + U">";
}

RichTaggedString::RichTaggedString(std::string_view original) : _original(base::ToCodePoints(original)) {
  std::size_t runStart = 0;
  for (const TagRange& tag : FindTagRanges(_original)) {
    // Adds a run even if it is empty, for example between adjacent tags or before a tag at the
    // start.
    AddRun(runStart, tag.start);
    runStart = tag.end;
  }
  AddRun(runStart, _original.size());
}

void RichTaggedString::AddRun(std::size_t start, std::size_t end) {
  const std::size_t length = end - start;
  // This is the total length of the preceding tags, not their number, and must be computed before
  // the sum below grows. In "<b>Hi</b>!", "Hi" starts at 3 with 0 characters before it, which
  // gives 3, and "!" starts at 9 with 2 before it, which gives 7.
  const std::size_t tagsBefore = start - _normalStringLength;
  _runs.push_back({.startIndex = _normalStringLength, .length = length, .tagsBefore = tagsBefore});
  _normalStringLength += length;
}

std::size_t RichTaggedString::ToOriginalIndex(std::size_t normalIndex) const {
  for (const TextRun& run : _runs)
    if (run.startIndex <= normalIndex && normalIndex <= run.startIndex + run.length)
      return normalIndex + run.tagsBefore;
  return normalIndex;
}

std::string RichTaggedString::Substring(std::size_t indexWithoutTags, std::size_t length) const {
  if (indexWithoutTags > _normalStringLength)
    throw std::out_of_range("indexWithoutTags must be lower then original string length without tags");
  // Subtracting instead of adding avoids an overflow if the length is very large. An index right
  // at the end is allowed and leaves a length of 0.
  length = std::min(length, _normalStringLength - indexWithoutTags);
  const std::size_t start = ToOriginalIndex(indexWithoutTags);
  const std::size_t end = ToOriginalIndex(indexWithoutTags + length);
  const std::u32string_view original = _original;
  const std::u32string_view textBefore = original.substr(0, start);
  const std::u32string_view textAfter = original.substr(end);
  std::u32string result;
  // For "<b>Hi</b>!", an index of 1 and a length of 1 select "i". "<b>" is still open before it
  // and "</b>" follows after it, so the result is "<b>i</b>".
  for (const RichTextTag& openingTag : GetNotClosedTagsFromString(textBefore)) result += openingTag.Tag();
  result += original.substr(start, end - start);
  for (const RichTextTag& closingTag : GetNotOpenedTagsFromString(textAfter)) result += closingTag.Tag();
  return base::ToUtf8(result);
}

std::vector<RichTextTag> RichTaggedString::GetAllFromString(std::u32string_view original) {
  std::vector<RichTextTag> tags;
  for (const auto& [start, end] : FindTagRanges(original))
    tags.emplace_back(std::u32string(original.substr(start, end - start)));
  return tags;
}

std::vector<RichTextTag> RichTaggedString::GetNotClosedTagsFromString(std::u32string_view original) {
  auto tags = GetNotPairedTagsFromString(original);
  // Once the pairs are gone, a remaining closing tag belongs to something opened before this text,
  // so it is dropped here and kept in GetNotOpenedTagsFromString.
  std::erase_if(tags, [](const RichTextTag& tag) { return tag.IsClosingTag(); });
  return tags;
}

std::vector<RichTextTag> RichTaggedString::GetNotOpenedTagsFromString(std::u32string_view original) {
  auto tags = GetNotPairedTagsFromString(original);
  std::erase_if(tags, [](const RichTextTag& tag) { return !tag.IsClosingTag(); });
  return tags;
}

}  // namespace ui
