// Text that contains links to web pages.
#pragma once

#include <string>
#include <vector>

namespace platform {

struct VardUrl {
  std::string key;    // the link's target
  std::string value;  // the linked words in the message
};

struct VardTextWithLinks {
  std::string message;
  std::vector<VardUrl> urls;

  // Returns the message with tags around the linked words, such as "<a>Terms</a>". Only marks their first
  // occurrence.
  std::string Message() const;
  std::vector<std::string> Urls() const;
};

}  // namespace platform
