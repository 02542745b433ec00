#include "features/daily/screens/results/win_screen.h"

#include "base/terms/window_ids.h"
#include "engine/scene/fields.h"
#include "features/daily/screens/date_texts.h"

namespace daily {

std::string DailyChallengeWinScreen::ScreenId() const {
  return std::string(base::WindowsId::DcWinScreen);
}

void DailyChallengeWinScreen::Open(DailyChallengeGameResultScreenSettings settings) {
  OpenResult(std::move(settings));
  DailyChallengeAnalytics::DailyChallengeWinScreen(GetResultForAnalytics());
}

void DailyChallengeWinScreen::ShowLogic(ui::Action onComplete) {
  _parts.description->SetKey("dc_complete_no_reward", FormatDay(Settings().Month));
  DailyChallengeGameResultScreen::ShowLogic(std::move(onComplete));
}

void DailyChallengeImageWinScreen::Describe(engine::Fields& fields) {
  DailyChallengeWinScreen::Describe(fields);
  fields("image", _image);
  fields("frame", _frame);
}

void DailyChallengeImageWinScreen::Open(DailyChallengeImageGameResultScreenSettings settings) {
  _image->SetPicture(settings.ImageSprite.get());
  _picture = settings.ImageSprite;
  OpenResult(std::move(settings));
}

}  // namespace daily
