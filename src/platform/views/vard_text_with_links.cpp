#include "platform/views/vard_text_with_links.h"

namespace platform {

std::string VardTextWithLinks::Message() const {
  std::string text = message;
  for (const VardUrl& url : urls) {
    const std::size_t first = url.value.find_first_not_of(" \t\r\n");
    if (first == std::string::npos) continue;
    const std::string words = url.value.substr(first, url.value.find_last_not_of(" \t\r\n") + 1 - first);
    if (const std::size_t at = text.find(words); at != std::string::npos)
      text.replace(at, words.size(), "<a>" + words + "</a>");
  }
  return text;
}

std::vector<std::string> VardTextWithLinks::Urls() const {
  std::vector<std::string> keys;
  for (const VardUrl& url : urls) keys.push_back(url.key);
  return keys;
}

}  // namespace platform
