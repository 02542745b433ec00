#include "game/flow/absence/network_manager.h"

#include <algorithm>

#include "engine/engine.h"
#include "ui/views/progress_windows.h"
#include "ui/windows/windows_manager.h"

namespace game {

NetworkManager::NetworkManager(ui::WindowsManager& windows, const content::IApplication& application)
    : _windows(windows), _application(application), _tasks(windows.engine()) {}

void NetworkManager::UploadFile(const base::Path& file, const std::string& url, bool showUi,
                                OnResponseSuccess onSuccess, OnResponseError onError) {
  constexpr int TimeOut = 60;
  std::error_code missing;  // ignored, because the request reports a missing file
  const std::uintmax_t size = std::filesystem::file_size(file, missing);
  auto request = _windows.engine().GetWeb().Make(
      engine::Method::Put, url + (url.ends_with('/') ? "" : "/") + file.filename().string());
  request->SetBodyFile(file);
  request->SetTimeout(TimeOut);
  request->SetHeader("x-vard-eaid", _application.Eaid());
  request->SetHeader("x-vard-euid", _application.Euid());
  request->SetHeader("user-agent", _application.UserAgent());
  request->SetHeader("x-vard-file-size", std::to_string(size));
  request->Start();

  if (showUi && _shown.empty()) _window = _windows.Open<ui::UploadFileWindowController>(/*isPopup*/ true);
  Shown* shown = showUi ? &_shown.emplace_back(Shown{missing ? 0 : size}) : nullptr;
  _tasks.Start(Follow(std::move(request), shown, std::move(onSuccess), std::move(onError)));
}

engine::Routine NetworkManager::Follow(std::unique_ptr<engine::WebRequest> request, Shown* shown,
                                       OnResponseSuccess onSuccess, OnResponseError onError) {
  while (true) {
    if (shown) {
      *shown = {shown->size, request->UploadProgress(), request->IsDone()};
      ShowProgress();
    }
    if (request->IsDone()) break;
    co_await engine::NextFrame();
  }
  const engine::WebResponse& response = request->Response();
  if (response.IsSuccess() && onSuccess) onSuccess();
  if (!response.IsSuccess() && onError) onError(response.error, response.status);
}

void NetworkManager::ShowProgress() {
  if (std::ranges::all_of(_shown, &Shown::hasEnded)) {
    _shown.clear();
    _windows.Close<ui::UploadFileWindowController>();
    return;
  }
  double all = 0;
  double sent = 0;
  for (const Shown& upload : _shown) {
    all += static_cast<double>(upload.size);
    sent += static_cast<double>(upload.size) * static_cast<double>(upload.progress);
  }
  if (_window) _window->UpdateValue(all > 0 ? static_cast<float>(sent / all) : 0);
}

}  // namespace game
