#include "game/flow/absence/network_manager.h"

#include <algorithm>

#include "engine/engine.h"
#include "ui/loading/progress_windows.h"
#include "ui/windows/windows_manager.h"

namespace game {

NetworkManager::NetworkManager(ui::WindowsManager& windows, const content::IApplication& application)
    : _windows(windows), _application(application), _tasks(windows.engine()) {}

void NetworkManager::UploadFile(const base::Path& file, const std::string& url, bool showUi,
                                OnResponseSuccess onSuccess, OnResponseError onError) {
  std::error_code fileError;  // ignored, because the request reports a missing file
  const std::uintmax_t fileSize = std::filesystem::file_size(file, fileError);
  auto request = CreateUploadRequest(file, url, fileSize);
  request->Start();
  VisibleUpload* visibleUpload = showUi ? &AddToProgressWindow(fileError ? 0 : fileSize) : nullptr;
  _tasks.Start(TrackUpload(std::move(request), visibleUpload, std::move(onSuccess), std::move(onError)));
}

NetworkManager::VisibleUpload& NetworkManager::AddToProgressWindow(std::uintmax_t fileSize) {
  constexpr bool IsPopup = true;
  const bool isFirstUpload = _visibleUploads.empty();
  if (isFirstUpload) _window = _windows.Open<ui::UploadFileWindowController>(IsPopup);
  return _visibleUploads.emplace_back(VisibleUpload{.size = fileSize});
}

std::unique_ptr<engine::WebRequest> NetworkManager::CreateUploadRequest(const base::Path& file,
                                                                        const std::string& url,
                                                                        std::uintmax_t fileSize) {
  constexpr int TimeoutSeconds = 60;
  const std::string folderUrl = url.ends_with('/') ? url : url + "/";
  auto request = _windows.engine().GetWeb().Make(engine::Method::Put, folderUrl + file.filename().string());
  request->SetBodyFile(file);
  request->SetTimeout(TimeoutSeconds);
  request->SetHeader("x-vard-eaid", _application.Eaid());
  request->SetHeader("x-vard-euid", _application.Euid());
  request->SetHeader("user-agent", _application.UserAgent());
  request->SetHeader("x-vard-file-size", std::to_string(fileSize));
  return request;
}

engine::Routine NetworkManager::TrackUpload(std::unique_ptr<engine::WebRequest> request,
                                            VisibleUpload* visibleUpload, OnResponseSuccess onSuccess,
                                            OnResponseError onError) {
  const auto showProgress = [&] {
    if (!visibleUpload) return;
    visibleUpload->progress = request->UploadProgress();
    visibleUpload->hasEnded = request->IsDone();
    UpdateProgressWindow();
  };
  while (!request->IsDone()) {
    showProgress();
    co_await engine::NextFrame();
  }
  showProgress();
  const engine::WebResponse& response = request->Response();
  if (response.IsSuccess() && onSuccess) onSuccess();
  if (!response.IsSuccess() && onError) onError(response.error, response.status);
}

void NetworkManager::UpdateProgressWindow() {
  const bool haveAllEnded = std::ranges::all_of(_visibleUploads, &VisibleUpload::hasEnded);
  if (haveAllEnded) {
    _visibleUploads.clear();
    _windows.Close<ui::UploadFileWindowController>();
    return;
  }
  double totalBytes = 0;
  double sentBytes = 0;
  for (const VisibleUpload& upload : _visibleUploads) {
    totalBytes += static_cast<double>(upload.size);
    sentBytes += static_cast<double>(upload.size) * static_cast<double>(upload.progress);
  }
  if (_window) _window->UpdateValue(totalBytes > 0 ? static_cast<float>(sentBytes / totalBytes) : 0);
}

}  // namespace game
