// Bodies that are being written; each goes to its own file and leaves here.
#include "engine/audio/audio.h"
#include "engine/canvas/layout_system.h"
#include "engine/content/assets.h"
#include "engine/device/preferences.h"
#include "engine/device/window.h"
#include "engine/draw/renderer.h"
#include "engine/input/input.h"
#include "engine/web/web.h"

namespace engine {

// device
Device::Device(DeviceProfile profile, bool, std::string) : _profile(std::move(profile)) {}
int Device::Width() const {
  return _profile.width;
}
int Device::Height() const {
  return _profile.height;
}
Preferences::Preferences(base::Path file) : _file(std::move(file)) {}
bool Preferences::Flush() {
  return true;
}
void Preferences::EndFrame(double) {}

// content, audio, web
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
struct Audio::Impl {};
Audio::Audio(Engine&) {}
Audio::~Audio() = default;
void Audio::Step() {}
struct Web::Impl {};
Web::Web(Engine&) {}
Web::~Web() = default;
void Web::Step() {}

// drawing
struct Window::Impl {};
Window::Window(Engine&) {}
Window::~Window() = default;
void Window::Pump() {}
void Window::Wait() {}
bool Window::IsInBackground() const {
  return false;
}
struct Renderer::Impl {};
Renderer::Renderer(Engine&) {}
Renderer::~Renderer() = default;
void Renderer::MarkChanged() {}
bool Renderer::Draw() {
  return false;
}

// layout groups, input
struct LayoutSystem::Impl {};
LayoutSystem::LayoutSystem(Engine&) {}
LayoutSystem::~LayoutSystem() = default;
void LayoutSystem::Mark(Node&) {}
void LayoutSystem::Run() {}
struct Input::Impl {};
Input::Input(Engine&) {}
Input::~Input() = default;
void Input::Run() {}
void Input::CancelAll() {}

}  // namespace engine
