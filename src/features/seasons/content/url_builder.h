// Appends query parameters to a URL. Skips parameters with an empty key or value. Doesn't escape anything.
#pragma once

#include "base/text.h"

namespace seasons {

class UrlBuilder {
 public:
  explicit UrlBuilder(std::string url) : _url(std::move(url)) {}
  UrlBuilder& AddParameter(std::string_view key, std::string_view value) {
    if (key.empty() || value.empty()) return *this;
    _url += base::Format("{0}{1}={2}", _hasParameter ? "&" : "?", key, value);
    _hasParameter = true;
    return *this;
  }
  const std::string& Url() const { return _url; }

 private:
  std::string _url;
  bool _hasParameter = false;
};

}  // namespace seasons
