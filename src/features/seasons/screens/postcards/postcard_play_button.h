// The button below the postcards. It plays the selected level, or scrolls towards the current postcard if
// another one is shown.
#pragma once

#include "ui/controls/vard_button.h"
#include "ui/texts/localized_text.h"

namespace seasons {

class PostcardPlayButton final : public engine::Component {
 public:
  // Fields:
  //
  //   button, label
  //   keyGoNext, keyCurrent, keyGoBack: localization keys of the button's labels
  //   current, other: the button's colours and font style on the current postcard and on others
  void Describe(engine::Fields& fields) override;
  void OnColoursChanged() override { ShowState(); }

  void SetPlayIndex(int index) { _playIndex = index; }
  void SetCurrentIndex(int index);
  void SetWon();  // shows "next" until the next SetCurrentIndex(), because no card is left to play
  base::Signal<>& OnClick() const { return _button->Clicked; }

 private:
  enum class State { None = 0, GoNext = 1, Current = 2, GoBack = 3 };
  struct Appearance {
    base::Colour background;
    base::Colour text;
    ui::ProjectFontStyle style = ui::ProjectFontStyle::CalloutBold;
    void Describe(engine::Fields& fields);
  };
  void ShowState();

  base::Ref<ui::VardButton> _button;
  base::Ref<ui::LocalizedText> _label;
  std::string _keyGoNext, _keyCurrent, _keyGoBack;
  Appearance _currentCardAppearance, _otherCardAppearance;
  int _playIndex = 0;
  State _state = State::None;
};

}  // namespace seasons
