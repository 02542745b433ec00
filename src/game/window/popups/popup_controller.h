// A small message over a running level. It fades and slides in, stays for a while, and slides out.
//
//   <PopupController popup="#streak" text="#streak/text" key="autocomplete_streak" duration="1"/>
//
//   _streak->Fill(cells);
//   _streak->Show(area.WorldPosition(), {}, [this] { Finish(); });
#pragma once

#include "engine/canvas/canvas.h"
#include "game/window/popups/tooltip_manager.h"
#include "ui/controls/vard_button.h"
#include "ui/texts/localized_text.h"

namespace game {

class PopupController final : public engine::Component, public ITooltip {
 public:
  // popup (what is placed, with an OpacityGroup; hidden at first), text, close, key, duration, autoHide,
  // arrow (may be left out: then the message itself goes to its place), posByArrow (it goes sideways with
  // it), closesOnPress (by the next press, wherever that is; it goes on to what lies there)
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;

  // What stands in the places of the message.
  template <class... Values>
  void Fill(const Values&... values) {
    _text->SetKey(_messageLocKey, values...);
  }
  // In the middle of a place in the world. `onShown`: it has come in; `onClosed`: it has gone, in whatever
  // way. Shown again meanwhile, it begins anew and forgets both. With `debugShow` it is there at once, and
  // stays.
  void Show(base::Vec2 position, std::function<void()> onShown = {}, std::function<void()> onClosed = {},
            bool debugShow = false);
  void SetPosition(base::Vec2 position);
  void Close() override;  // at once
  bool IsShown() const { return _popup->node().IsSelfActive(); }

 private:
  void Slide(engine::Sequence& sequence, bool isComing);

  base::Ref<engine::OpacityGroup> _popup;
  base::Ref<ui::LocalizedText> _text;
  base::Ref<ui::VardButton> _closeButton;
  base::Ref<engine::Node> _arrow;
  std::string _messageLocKey;
  float _duration = 2;
  bool _autoHide = true;
  bool _posByArrow = false;
  bool _closesOnPress = false;
  engine::Sequence _sequence;
  std::function<void()> _onClosed;
};

}  // namespace game
