// Collects what is wrong with a pack's content into the one text that is reported.
#pragma once

#include <string>

#include "base/text.h"

namespace holiday {

class Faults {
 public:
  explicit Faults(char separator = ',') : _separator(separator) {}

  template <class... Values>
  void AddIf(bool isWrong, std::string_view pattern, const Values&... values) {
    if (!isWrong) return;
    if (!_text.empty()) _text += _separator;
    _text += base::Format(pattern, values...);
  }
  // The faults of a part, if it has any: "segment_0_" and then its text.
  void AddOfPart(std::string_view name, std::size_t index, const std::string& faults) {
    AddIf(!faults.empty(), "{0}_{1}_{2}", name, index, faults);
  }
  const std::string& Text() const { return _text; }

 private:
  char _separator;
  std::string _text;
};

}  // namespace holiday
