// Popups with a progress bar, for long operations. The player can't close them: the code that opens one must
// also close it.
#pragma once

#include "base/terms/window_ids.h"
#include "engine/scene/fields.h"
#include "ui/windows/window_controller.h"

namespace ui {

class LocalizedText;

class ProgressWindowView : public AbstractWindowView {
 public:
  // Fields: fill (its width shows the value), percent; plus those of AbstractWindowView
  void Describe(engine::Fields& fields) override;
  float Value() const { return _progress; }

 protected:
  void ShowProgress(float progress);

 private:
  base::Ref<engine::Node> _fill;
  base::Ref<LocalizedText> _percent;
  float _progress = 0;
};

template <class ProgressWindow>
class ProgressWindowController : public AbstractWindowController<ProgressWindow> {
 public:
  void UpdateValue(float progress) { this->View().UpdateValue(progress); }
  bool OnBackKey() final { return true; }

 protected:
  void OnSubscribe() final {}
};

// Appears while the game imports many levels from an older version.
class DataTransferWindow final : public ProgressWindowView {
 public:
  void Init() override;
  void OnUpdate() override;
  void UpdateValue(float progress);

 private:
  float _targetValue = 0;
};

class DataTransferWindowController final : public ProgressWindowController<DataTransferWindow> {
 public:
  std::string ScreenId() const override { return std::string(base::WindowsId::DataTransfer); }
};

// Appears while files are uploaded to the support desk.
class UploadFileWindow final : public ProgressWindowView {
 public:
  using ProgressWindowView::Subscribe;
  // `onCompleted` is called whenever the progress is set to 1.
  void Subscribe(Action onCompleted) { _onCompleted = std::move(onCompleted); }
  void UpdateValue(float progress);

 protected:
  void OnUnsubscribe() override { _onCompleted = nullptr; }

 private:
  Action _onCompleted;
};

class UploadFileWindowController final : public ProgressWindowController<UploadFileWindow> {
 public:
  std::string ScreenId() const override { return std::string(base::WindowsId::UploadFileWindow); }
};

}  // namespace ui
