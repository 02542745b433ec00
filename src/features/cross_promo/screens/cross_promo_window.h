// The popup that promotes another game by the same developer. Its layout is layouts/cross_promo/popup.
#pragma once

#include "base/terms/window_ids.h"
#include "engine/motion/routine.h"
#include "ui/controls/vard_button.h"
#include "ui/texts/localized_text.h"
#include "ui/windows/base_window_view.h"
#include "ui/windows/window_controller.h"

namespace cross_promo {

class CrossPromoPopupView final : public ui::BaseWindowView {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: play, cancel, title
  base::Ref<ui::VardButton> PlayButton;
  base::Ref<ui::VardButton> CancelButton;
  base::Ref<ui::LocalizedText> Title;
};

class CrossPromoPopupController final : public ui::AbstractWindowController<CrossPromoPopupView> {
 public:
  std::string ScreenId() const override { return std::string(base::WindowsId::CrossPromoPopup); }
  // Bold text is hard to read in Arabic and Thai.
  static bool HasBoldTitle(std::string_view languageCode) {
    return languageCode != "ar" && languageCode != "th";
  }
  bool OnBackKey() override;

 protected:
  void OnInit() override;
  void OnSubscribe() override;

 private:
  void OnPlayClicked();

  engine::RoutineHandle _linkRoutine;  // keeps running even if the window is closed
};

}  // namespace cross_promo
