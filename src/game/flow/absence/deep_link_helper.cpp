#include "game/flow/absence/deep_link_helper.h"

#include "base/terms/window_ids.h"
#include "base/text.h"
#include "core/saves/db_provider.h"
#include "core/scene/frames.h"
#include "core/services/project_context.h"
#include "platform/services/vard_static_utils.h"
#include "ui/transitions/global_fade.h"
#include "ui/windows/windows_manager.h"

namespace game {

namespace {
constexpr std::string_view SupportLink = "vardimontsudoku://dump";
constexpr float FirstTryDelay = 0.1f;  // seconds
constexpr float RetryDelay = 1;        // seconds of real time
constexpr int MaxRetries = 5;

const ui::WindowsManager* CurrentWindows() {
  return core::ProjectContext::GetInstance<ui::WindowsManager>();
}
}  // namespace

bool DeepLinkHelper::IsMainMenu() const {
  const ui::WindowsManager* windows = CurrentWindows();
  return windows && windows->TopScreenId() == base::WindowsId::MainMenuWindow;
}

bool DeepLinkHelper::IsOpenPopup() const {
  const ui::WindowsManager* windows = CurrentWindows();
  if (windows && windows->IsTopPopup()) return true;
  return std::ranges::any_of(_blockers, [](const auto& isOpen) { return isOpen(); });
}

std::string DeepLinkHelper::GetDeepLink() {
  std::string link = platform::VardStaticUtils::GetDeeplink();
  platform::VardStaticUtils::ResetDeeplink();
  if (!link.empty()) _cachedLink = link;
  return link;
}

void DeepLinkHelper::ProcessDeepLink() {
  if (_cachedLink.empty()) GetDeepLink();
  constexpr bool CanRetry = true;
  _linkRoutine = core::InvokeAction([this] { ProcessDeepLink(_cachedLink, CanRetry); }, FirstTryDelay);
}

bool DeepLinkHelper::ProcessDeepLink(const std::string& link, bool canRetry) {
  if (link.empty() || IsOpenPopup()) return false;
  const std::string lowerCaseLink = base::ToLower(link);
  const auto canOpenLink = [&](const auto& processor) { return lowerCaseLink.starts_with(processor.Key); };
  const auto processor = std::ranges::find_if(_processors, canOpenLink);
  if (processor == _processors.end()) return false;
  const DeepLinkAnswer result = processor->Handle(link);
  const bool isOpened = result == DeepLinkAnswer::Success;
  const bool mustRetry = result == DeepLinkAnswer::DelayNeeded && canRetry;
  if (isOpened || mustRetry) _linkRoutine.Stop();  // this link replaces the previous one
  if (mustRetry) _linkRoutine = core::CoroutineManager::StartCor(RetryLink(*processor, link));
  return isOpened;
}

// Right after installation, the game may still be downloading what the link refers to, so try again. Give up
// if the player has opened a window in the meantime.
engine::Routine DeepLinkHelper::RetryLink(IDeeplinkProcessor processor, std::string link) {
  for (int retry = 0; retry < MaxRetries; ++retry) {
    co_await engine::RealSeconds(RetryDelay);
    // Wait until the scene has changed, in case the player has just started a level from the menu.
    co_await engine::Until([] { return !ui::GlobalFade::IsCoveringScreen(); });
    if (!IsMainMenu() || IsOpenPopup()) co_return;
    if (processor.Handle(link) != DeepLinkAnswer::DelayNeeded) co_return;
  }
}

void DeepLinkHelper::ProcessDeepLinkFromBackground() {
  const std::string link = GetDeepLink();
  const bool canFollowLink = !link.empty() && !IsOpenPopup();
  const bool isOpened = canFollowLink && HandleDeepLinks && ProcessDeepLink(link);
  if (canFollowLink && !isOpened) ProcessDumpDeepLink(link);
  AfterProcessDeepLinkFromBackground.Invoke(isOpened);
}

void DeepLinkHelper::ProcessDumpDeepLink(std::string_view link) const {
  const bool isSupportLink = base::ToLower(link).starts_with(SupportLink);
  if (isSupportLink) UploadSupportFiles();
}

void DeepLinkHelper::UploadSupportFiles() const {
  auto* uploader = core::ProjectContext::GetInstance<IFileUploader>();
  if (!uploader || _supportUpload.url.empty()) return;
  // Flush() also closes the database. Reading its file while it is open would release its locks.
  if (auto* database = core::ProjectContext::GetInstance<core::DbProvider>()) database->Flush();
  constexpr bool ShowsProgress = true;
  for (const base::Path& file : _supportUpload.files)
    if (base::FileExists(file)) uploader->UploadFile(file, _supportUpload.url, ShowsProgress);
}

}  // namespace game
