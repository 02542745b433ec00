// Popups that show the progress of a long operation as a bar and in percent. The player can't close them. The
// code that opens such a popup also updates its value, from 0 to 1, and closes it.
#pragma once

#include "engine/scene/fields.h"
#include "ui/windows/window_controller.h"

namespace ui {

class LocalizedText;

class ProgressWindowView : public AbstractWindowView {
 public:
  // Fields: those of AbstractWindowView, fill (its width shows the value), percent
  void Describe(engine::Fields& fields) override;
  float Value() const { return _value; }

 protected:
  void ShowValue(float value);

 private:
  base::Ref<engine::Node> _fill;
  base::Ref<LocalizedText> _percent;
  float _value = 0;
};

// Shown while the progress from an earlier application is imported. Its bar moves smoothly to each new value.
class DataTransferWindow final : public ProgressWindowView {
 public:
  void Init() override;
  void OnUpdate() override;
  void UpdateValue(float value);

 private:
  float _targetValue = 0;
};

class DataTransferWindowController final : public AbstractWindowController<DataTransferWindow> {
 public:
  std::string ScreenId() const override;
  void UpdateValue(float value) { View().UpdateValue(value); }
  bool OnBackKey() override { return true; }

 protected:
  void OnSubscribe() override {}
};

// Shown while files are uploaded to the support desk.
class UploadFileWindow final : public ProgressWindowView {
 public:
  using ProgressWindowView::Subscribe;
  // `onCompleted` is called whenever the value is set to 1.
  void Subscribe(Action onCompleted) { _onCompleted = std::move(onCompleted); }
  void UpdateValue(float value);

 protected:
  void OnUnsubscribe() override { _onCompleted = nullptr; }

 private:
  Action _onCompleted;
};

class UploadFileWindowController final : public AbstractWindowController<UploadFileWindow> {
 public:
  std::string ScreenId() const override;
  void UpdateValue(float value) { View().UpdateValue(value); }
  bool OnBackKey() override { return true; }

 protected:
  void OnSubscribe() override {}
};

}  // namespace ui
