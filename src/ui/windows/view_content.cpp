#include "ui/windows/view_content.h"

namespace ui {

void AbstractViewContent::Describe(engine::Fields& fields) {
  fields.Optional("back", _backButton);
  fields.Optional("backgroundBack", _backgroundBackButton);
  fields("done", _doneButton);
}

void AbstractViewContent::Subscribe(const std::function<void()>& onBack,
                                    const std::function<void()>& onDone) {
  OnSubscribe();
  if (_backButton) _clicks.Own(_backButton->Subscribe(onBack));
  for (const auto* button : {&_backgroundBackButton, &_doneButton})
    if (*button) _clicks.Own((*button)->Subscribe(onDone));
}

void AbstractViewContent::OnSubscribe() {
  for (const auto* button : {&_backButton, &_backgroundBackButton, &_doneButton}) _clicks.Add(*button);
}

}  // namespace ui
