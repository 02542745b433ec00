// Text with formatting tags such as <b>. Substring() extracts a part of it and keeps the tags that apply to
// this part. Tags don't count towards positions.
//
//   RichTaggedString("<b>one two</b>").Substring(4, 3) returns "<b>two</b>"
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace ui {

// A single tag with its angle brackets. The constructor throws std::invalid_argument for any other text.
class RichTextTag {
 public:
  explicit RichTextTag(std::u32string tag);

  const std::u32string& Tag() const { return _tag; }
  std::u32string GetBody() const;  // "b" for "</b>", "size" for "<size=20>"
  bool IsColorTag() const;
  bool IsClosingTag() const { return _tag[1] == '/'; }
  bool IsSameTagType(const RichTextTag& other) const;
  std::u32string GetCloseTag() const;

 private:
  std::u32string _tag;
};

class RichTaggedString {
 public:
  explicit RichTaggedString(std::string_view original);

  std::size_t Length() const { return _normalStringLength; }  // the number of visible characters
  // Converts a position in the visible text to a position in the text with tags. If there are tags at this
  // position, returns the position before them.
  std::size_t ToOriginalIndex(std::size_t normalIndex) const;
  // Returns a part of the text, surrounded by the tags that apply to it. Throws std::out_of_range if it would
  // start after the end of the text.
  std::string Substring(std::size_t indexWithoutTags, std::size_t length) const;

  // These functions return tags in the order in which they appear in the text. Any two tags of the same type
  // count as a pair, even two opening tags or two closing tags.
  static std::vector<RichTextTag> GetAllFromString(std::u32string_view original);
  static std::vector<RichTextTag> GetNotClosedTagsFromString(std::u32string_view original);
  static std::vector<RichTextTag> GetNotOpenedTagsFromString(std::u32string_view original);

 private:
  struct TextRun {
    std::size_t startIndex;  // position in the visible text
    std::size_t length;
    std::size_t tagsBefore;  // total length of the tags before this run
  };
  void AddRun(std::size_t start, std::size_t end);  // positions in the text with tags

  std::u32string _original;
  std::vector<TextRun> _runs;  // the parts of the text before, between and after the tags
  std::size_t _normalStringLength = 0;
};

}  // namespace ui
