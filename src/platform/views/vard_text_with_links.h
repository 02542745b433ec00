// A text in which some words are links.
#pragma once

#include <string>
#include <vector>

namespace platform {

struct VardUrl {
  std::string key;    // where it leads
  std::string value;  // the words in the message
};

struct VardTextWithLinks {
  std::string message;
  std::vector<VardUrl> urls;

  // With the first place of each link's words marked: "<a>Terms</a>".
  std::string Message() const;
  std::vector<std::string> Urls() const;
};

}  // namespace platform
