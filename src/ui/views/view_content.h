// The pane of windows such as options, settings, about and how to play: a bar with a title, a back button and
// Done, and what the heir puts below. Its look is the layout `controls/window_bar`.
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
  void Describe(engine::Fields& fields) override;  // back, backgroundBack, done; each may be left out
  // The heir calls these and adds what the buttons do.
  virtual void OnSubscribe();
  virtual void OnUnsubscribe() { _clicks.Clear(); }
  virtual void OnThemeChanged(const Palette& /*palette*/, ThemeState /*themeState*/) {}

 protected:
  base::Ref<VardButton> _backButton;
  base::Ref<VardButton> _backgroundBackButton;  // what lies beside the pane
  base::Ref<VardButton> _doneButton;
  Clicks _clicks;  // end with the window's input
};

}  // namespace ui
