// Gathers what is wrong with a balance or a pack as the text that is reported: "levels_null,themes_null".
#pragma once

#include <string>
#include <string_view>

namespace book {

class ErrorList {
 public:
  void AddIf(bool isWrong, std::string_view token) {
    if (isWrong) _text.append(_text.empty() ? "" : ",").append(token);
  }
  void AddOfPart(const std::string& prefix, const std::string& errors) {
    AddIf(!errors.empty(), prefix + errors);
  }
  const std::string& Text() const { return _text; }

 private:
  std::string _text;
};

}  // namespace book
