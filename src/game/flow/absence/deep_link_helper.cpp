#include "game/flow/absence/deep_link_helper.h"

#include "base/terms/window_ids.h"
#include "core/saves/db_provider.h"
#include "core/scene/frames.h"
#include "core/services/project_context.h"
#include "platform/services/vard_static_utils.h"
#include "ui/windows/windows_manager.h"

namespace game {

namespace {
constexpr std::string_view DumpLink = "vardimontsudoku://dump";
constexpr float SecondTryAfter = 1;  // real seconds

const ui::WindowsManager* CurrentWindows() {
  return core::ProjectContext::GetInstance<ui::WindowsManager>();
}
}  // namespace

bool DeepLinkHelper::IsMainMenu() const {
  const ui::WindowsManager* windows = CurrentWindows();
  return windows && windows->GetTop() && windows->GetTop()->ScreenId() == base::WindowsId::MainMenuWindow;
}

bool DeepLinkHelper::IsOpenPopup() const {
  const ui::WindowsManager* windows = CurrentWindows();
  return (windows && windows->IsTopPopup()) ||
         std::ranges::any_of(_exceptions, [](const auto& isOpen) { return isOpen(); });
}

std::string DeepLinkHelper::GetDeepLink() {
  std::string link = platform::VardStaticUtils::GetDeeplink();
  platform::VardStaticUtils::ResetDeeplink();
  if (!link.empty()) _cachedLink = link;
  return link;
}

void DeepLinkHelper::ProcessDeepLink() {
  if (_cachedLink.empty()) GetDeepLink();
  ProcessDeepLink(_cachedLink, true);
}

bool DeepLinkHelper::ProcessDeepLink(const std::string& link, bool triesAgain) {
  if (link.empty() || IsOpenPopup()) return false;
  const auto processor =
      std::ranges::find_if(_processors, [&](const auto& each) { return link.starts_with(each->Key()); });
  if (processor == _processors.end()) return false;
  const DeepLinkAnswer answer = (*processor)->Handle(link);
  if (answer == DeepLinkAnswer::DelayNeeded && triesAgain)
    _retry = core::CoroutineManager::StartCor(TryAgain(**processor, link));
  return answer == DeepLinkAnswer::Success;
}

engine::Routine DeepLinkHelper::TryAgain(IDeeplinkProcessor& processor, std::string link) {
  co_await engine::RealSeconds(SecondTryAfter);
  if (IsMainMenu() && !IsOpenPopup()) processor.Handle(link);
}

void DeepLinkHelper::ProcessDeepLinkFromBackground() {
  const std::string link = GetDeepLink();
  bool isFollowed = false;
  if (!link.empty() && !IsOpenPopup()) {
    isFollowed = HandleDeepLinks && ProcessDeepLink(link);
    if (!isFollowed) ProcessDumpDeepLink(link);
  }
  AfterProcessDeepLinkFromBackground.Invoke(isFollowed);
}

void DeepLinkHelper::ProcessDumpDeepLink(std::string_view link) const {
  auto* uploader = core::ProjectContext::GetInstance<IFileUploader>();
  if (!uploader || _dump.url.empty() || !link.starts_with(DumpLink)) return;
  if (auto* database = core::ProjectContext::GetInstance<core::DbProvider>()) database->Flush();
  for (const base::Path& file : _dump.files)
    if (base::FileExists(file)) uploader->UploadFile(file, _dump.url, true);
}

}  // namespace game
