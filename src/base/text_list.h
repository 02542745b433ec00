// Joins pieces of text with a separator, for example for HTTP headers, parameters or lists of errors.
//
//   TextList errors;
//   errors.AddIf(level.Id.empty(), "level_{0}_id_null", index);
//   return errors.Text();   // "level_2_id_null", or empty if nothing was added
#pragma once

#include "base/text.h"

namespace base {

class TextList {
 public:
  explicit TextList(char separator = ',') : _separator(separator) {}

  // The pattern may contain placeholders. See Format() in text.h.
  template <class... Values>
  void Add(std::string_view pattern, const Values&... values) {
    if (!_text.empty()) _text += _separator;
    _text += Format(pattern, values...);
  }
  template <class... Values>
  void AddIf(bool condition, std::string_view pattern, const Values&... values) {
    if (condition) Add(pattern, values...);
  }
  // Adds a separately built list with a prefix such as "segment_0_". Does nothing if the list is empty.
  void AddWithPrefix(std::string_view prefix, std::string_view list) {
    AddIf(!list.empty(), "{0}{1}", prefix, list);
  }
  const std::string& Text() const { return _text; }

 private:
  char _separator;
  std::string _text;
};

}  // namespace base
