// The math puzzle's banner in the menu. Shows the level's number and a button to play or continue it.
#pragma once

#include "menu/banners/banner_adapter.h"
#include "ui/controls/clicks.h"
#include "ui/texts/localized_text.h"

namespace math {

class MathPuzzleBanner final : public menu::BannerAdapterBase {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: button, level, action
  void Show() override;

 private:
  void OnSubscribe() override;
  void OnUnsubscribe() override { _clicks.Clear(); }
  void StartGame();

  base::Ref<ui::VardButton> _button;
  base::Ref<ui::LocalizedText> _level;
  base::Ref<ui::LocalizedText> _action;
  ui::Clicks _clicks;
};

}  // namespace math
