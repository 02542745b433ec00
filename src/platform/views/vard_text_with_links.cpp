#include "platform/views/vard_text_with_links.h"

namespace platform {

std::string VardTextWithLinks::Message() const {
  std::string text = message;
  for (const VardUrl& url : urls) {
    const std::size_t wordsStart = url.value.find_first_not_of(" \t\r\n");
    if (wordsStart == std::string::npos) continue;
    const std::string linkedWords =
        url.value.substr(wordsStart, url.value.find_last_not_of(" \t\r\n") + 1 - wordsStart);
    if (const std::size_t position = text.find(linkedWords); position != std::string::npos)
      text.replace(position, linkedWords.size(), "<a>" + linkedWords + "</a>");
  }
  return text;
}

std::vector<std::string> VardTextWithLinks::Urls() const {
  std::vector<std::string> keys;
  for (const VardUrl& url : urls) keys.push_back(url.key);
  return keys;
}

}  // namespace platform
