// Uploads the player's files for our support team. Uploads that show their progress share one window.
#pragma once

#include <list>

#include "base/ref.h"
#include "content/application.h"
#include "core/scene/tasks.h"
#include "engine/web/web.h"
#include "game/flow/absence/deep_link_helper.h"

namespace ui {
class UploadFileWindowController;
class WindowsManager;
}  // namespace ui

namespace game {

class NetworkManager final : public IFileUploader {
 public:
  using OnResponseSuccess = std::function<void()>;
  using OnResponseError = std::function<void(const std::string& error, std::int64_t status)>;

  NetworkManager(ui::WindowsManager& windows, const content::IApplication& application);

  // Uploads the file to the folder `url` under its own name.
  void UploadFile(const base::Path& file, const std::string& url, bool showUi) override {
    UploadFile(file, url, showUi, {}, {});
  }
  void UploadFile(const base::Path& file, const std::string& url, bool showUi, OnResponseSuccess onSuccess,
                  OnResponseError onError);

 private:
  struct VisibleUpload {
    std::uintmax_t size = 0;
    float progress = 0;
    bool hasEnded = false;
  };
  VisibleUpload& AddToProgressWindow(std::uintmax_t fileSize);
  std::unique_ptr<engine::WebRequest> CreateUploadRequest(const base::Path& file, const std::string& url,
                                                          std::uintmax_t fileSize);
  engine::Routine TrackUpload(std::unique_ptr<engine::WebRequest> request, VisibleUpload* visibleUpload,
                              OnResponseSuccess onSuccess, OnResponseError onError);
  void UpdateProgressWindow();

  ui::WindowsManager& _windows;
  const content::IApplication& _application;
  std::list<VisibleUpload> _visibleUploads;  // all uploads shown since the window was opened
  base::Ref<ui::UploadFileWindowController> _window;
  core::Tasks _tasks;
};

}  // namespace game
