// Bodies that are being written; each goes to its own file and leaves here.
#include "engine/content/assets.h"

namespace engine {

// content
struct Assets::Impl {
  std::map<std::string, std::string, std::less<>> texts;
};
Assets::Assets(Engine&, const base::Path&) : _impl(std::make_unique<Impl>()) {}
Assets::~Assets() = default;
void Assets::AddText(std::string name, std::string text) {
  _impl->texts[std::move(name)] = std::move(text);
}
std::optional<std::string> Assets::ReadText(std::string_view name) const {
  const auto found = _impl->texts.find(name);
  return found == _impl->texts.end() ? std::nullopt : std::optional(found->second);
}
template <>
Font* Assets::Find<Font>(std::string_view, const ContentPackage*) {
  return nullptr;
}
template <>
Picture* Assets::Find<Picture>(std::string_view, const ContentPackage*) {
  return nullptr;
}

}  // namespace engine
