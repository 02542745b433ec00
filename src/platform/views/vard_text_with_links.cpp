#include "platform/views/vard_text_with_links.h"

#include "base/text.h"

namespace platform {

std::string VardTextWithLinks::Message() const {
  std::string messageWithLinkTags = message;
  for (const VardUrl& url : urls) {
    const std::string linkedWords(base::Trim(url.value));
    const std::size_t position = messageWithLinkTags.find(linkedWords);
    if (!linkedWords.empty() && position != std::string::npos)
      messageWithLinkTags.replace(position, linkedWords.size(), "<a>" + linkedWords + "</a>");
  }
  return messageWithLinkTags;
}

std::vector<std::string> VardTextWithLinks::Urls() const {
  std::vector<std::string> keys;
  for (const VardUrl& url : urls) keys.push_back(url.key);
  return keys;
}

}  // namespace platform
