// The content of windows such as the options and the settings: a bar with a title, a back button and a "Done"
// button, and below it whatever the derived class adds. The layout `controls/window_bar` contains the bar.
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
  // Derived classes call these functions and add what the buttons do.
  virtual void OnSubscribe();
  virtual void OnUnsubscribe() { _clicks.Clear(); }
  virtual void OnThemeChanged(const Palette& /*palette*/, ThemeState /*themeState*/) {}

 protected:
  base::Ref<VardButton> _backButton;
  base::Ref<VardButton> _backgroundBackButton;  // covers the area beside the content
  base::Ref<VardButton> _doneButton;
  Clicks _clicks;  // cleared when the window loses its input
};

}  // namespace ui
