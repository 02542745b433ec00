// The "How to play" list as shown inside the "Me" tab.
#pragma once

#include "features/me/window_content.h"
#include "features/tutorial/screens/how_to_play_content.h"
#include "menu/features.h"

namespace tutorial {

struct MeHowToPlayWindowModel : menu::HowToPlayWindowModel {
  std::function<void(base::TutorialType)> SelectTutorial;
};

// Returns the data for the "How to play" list in the "Me" tab.
MeHowToPlayWindowModel MakeMeHowToPlayModel();

class MeHowToPlayWindowContent final : public me::AbstractWindowContent {
 public:
  void Describe(engine::Fields& fields) override { fields("content", _content); }

  void OnInit(const std::any& data) override;  // `data` contains a MeHowToPlayWindowModel
  void OnSubscribe() override;
  void OnUnsubscribe() override;
  void ShowLogic() override;

 private:
  base::Ref<HowToPlayContent> _content;
  MeHowToPlayWindowModel _model;
  base::Scope _subscriptions;
};

}  // namespace tutorial
