// The base class for the content of windows such as the options. It plays the click sound of the back button
// and the "Done" button.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "ui/controls/clicks.h"
#include "ui/controls/vard_button.h"

namespace ui {

struct Palette;
enum class ThemeState;

class AbstractViewContent : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: back and backgroundBack (both optional), done
  // Derived classes extend these two functions to connect their buttons.
  virtual void OnSubscribe();
  virtual void OnUnsubscribe() { _clicks.Clear(); }
  virtual void OnThemeChanged(const Palette& /*palette*/, ThemeState /*themeState*/) {}

 protected:
  base::Ref<VardButton> _backButton;
  base::Ref<VardButton> _backgroundBackButton;  // covers the area beside the content
  base::Ref<VardButton> _doneButton;
  Clicks _clicks;  // cleared when the window stops accepting input
};

}  // namespace ui
