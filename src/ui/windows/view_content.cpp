#include "ui/windows/view_content.h"

namespace ui {

void AbstractViewContent::Describe(engine::Fields& fields) {
  fields.Optional("back", _backButton);
  fields.Optional("backgroundBack", _backgroundBackButton);
  fields("done", _doneButton);
}

void AbstractViewContent::OnSubscribe() {
  for (const auto* button : {&_backButton, &_backgroundBackButton, &_doneButton}) _clicks.Add(*button);
}

}  // namespace ui
