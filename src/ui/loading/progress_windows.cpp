#include "ui/loading/progress_windows.h"

#include <algorithm>

#include "base/text.h"
#include "ui/texts/localized_text.h"

namespace ui {

void ProgressWindowView::Describe(engine::Fields& fields) {
  AbstractWindowView::Describe(fields);
  fields("fill", _fill);
  fields("percent", _percent);
}

void ProgressWindowView::ShowProgress(float progress) {
  _progress = progress;
  _fill->SetAnchors({{0, 0}, {progress, 1}});
  _percent->SetText(base::Format("{0}%", base::RoundToInt(progress * 100)));
}

void DataTransferWindow::Init() {
  ProgressWindowView::Init();
  _targetValue = 0;
  ShowProgress(0);
}

void DataTransferWindow::OnUpdate() {
  constexpr float CatchUpFractionPerFrame = 0.8f;
  const float difference = _targetValue - Value();
  if (std::abs(difference) >= 0.001f) ShowProgress(Value() + difference * CatchUpFractionPerFrame);
}

void DataTransferWindow::UpdateValue(float progress) {
  _targetValue = std::clamp(progress, 0.0f, 1.0f);
}

void UploadFileWindow::UpdateValue(float progress) {
  ShowProgress(std::clamp(progress, 0.0f, 1.0f));
  if (Value() >= 1) Run(_onCompleted);
}

}  // namespace ui
