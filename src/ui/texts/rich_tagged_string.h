// A tagged text by the positions of its visible characters, which are those that a layout speaks of.
//
//   RichTaggedString("<b>one two</b>").Substring(4, 3)   "<b>two</b>"
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace ui {

// One tag with its brackets; anything else is refused with std::invalid_argument.
class RichTextTag {
 public:
  explicit RichTextTag(std::u32string tag);

  const std::u32string& Tag() const { return _tag; }
  std::u32string GetBody() const;  // "b" of "</b>", "size" of "<size=20>"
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

  std::size_t Length() const { return _normalStringLength; }  // of what is visible
  // A place between two runs belongs before the tags there.
  std::size_t ToOriginalIndex(std::size_t normalIndex) const;
  // A piece by visible positions, within the tags that are open around it. Throws std::out_of_range for a
  // start behind the text.
  std::string Substring(std::size_t indexWithoutTags, std::size_t length) const;

  // By order of the text. Tags of one type are partners, whichever of them closes.
  static std::vector<RichTextTag> GetAllFromString(std::u32string_view original);
  static std::vector<RichTextTag> GetNotClosedTagsFromString(std::u32string_view original);
  static std::vector<RichTextTag> GetNotOpenedTagsFromString(std::u32string_view original);

 private:
  struct Run {
    std::size_t startIndex;  // in the visible text
    std::size_t length;
    std::size_t tagsBefore;  // their length
  };
  std::u32string _original;
  std::vector<Run> _runs;  // before, between and behind the tags
  std::size_t _normalStringLength = 0;
};

}  // namespace ui
