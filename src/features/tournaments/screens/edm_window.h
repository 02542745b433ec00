// A panel in which testers can give themselves awards by typing the award ids, separated by spaces.
#pragma once

#include <vector>

#include "features/awards/awards_manager.h"
#include "ui/controls/clicks.h"
#include "ui/controls/typed_text.h"
#include "ui/controls/vard_button.h"
#include "ui/windows/window_view_controller.h"

namespace tournaments {

class TournamentsEdmWindow final : public ui::AbstractWindowViewController,
                                   public ui::IOpen<awards::AwardsManager*> {
 public:
  // Fields: input, claim, close; plus those of the base class
  void Describe(engine::Fields& fields) override;
  std::string ScreenId() const override { return "tournaments_edm"; }
  void Open(awards::AwardsManager* awards) override { _awards = awards; }

 private:
  void OnSubscribe() override;
  void OnUnsubscribe() override;
  engine::Routine SetAward();

  base::Ref<ui::TypedText> _input;
  base::Ref<ui::VardButton> _claimButton;
  base::Ref<ui::VardButton> _closeButton;
  base::Ref<awards::AwardsManager> _awards;
  ui::Clicks _clicks;
};

}  // namespace tournaments
