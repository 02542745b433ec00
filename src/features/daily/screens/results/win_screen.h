// The daily challenge's win screen, which shows the date of the solved day. The game uses a subclass, see
// SudokuDailyChallengeWinScreen.
#pragma once

#include "engine/draw/shared_picture.h"
#include "features/daily/screens/results/result_screen.h"

namespace daily {

class DailyChallengeWinScreen : public DailyChallengeGameResultScreen,
                                public ui::IOpen<DailyChallengeGameResultScreenSettings> {
 public:
  std::string ScreenId() const override;
  void Open(DailyChallengeGameResultScreenSettings settings) override;

 protected:
  void ShowLogic(ui::Action onComplete) override;
};

struct DailyChallengeImageGameResultScreenSettings : DailyChallengeGameResultScreenSettings {
  engine::SharedPicture ImageSprite;
};

// A win screen that shows a picture of the level instead of the star. Currently unused.
class DailyChallengeImageWinScreen final : public DailyChallengeWinScreen,
                                           public ui::IOpen<DailyChallengeImageGameResultScreenSettings> {
 public:
  using DailyChallengeWinScreen::Open;
  void Describe(engine::Fields& fields) override;  // Fields: image, frame; plus those of the base class
  void Open(DailyChallengeImageGameResultScreenSettings settings) override;

 private:
  engine::Node& FlyingNode() const override { return *_frame; }

  base::Ref<engine::Image> _image;
  base::Ref<engine::Node> _frame;
  engine::SharedPicture _picture;
};

}  // namespace daily
