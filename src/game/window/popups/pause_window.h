// The window that covers a paused level. It shows a different tip each time.
#pragma once

#include "engine/draw/image.h"
#include "game/screen/bar/sudoku_timer_view.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "platform/ads/interstitial_ad.h"
#include "ui/controls/vard_button.h"
#include "ui/texts/localized_text.h"
#include "ui/windows/base_window_view.h"
#include "ui/windows/window_controller.h"

namespace game {

class PopupsSerializationController;

struct PauseWindowControllerSettings {
  // Called when the player closes the window. `closedBy` is "resume" or "back".
  std::function<void(bool wasAdShown, const std::string& closedBy)> OnWindowClosed;
  float Time = 0;          // seconds
  std::string Mistakes;    // for example "1/3"
  std::string Difficulty;  // a localization key
  bool HideMistakesLimit = false;
};

// A tip for the player. All tips are listed in config/pause_tips.xml, in the order in which they are shown.
struct PauseWindowContentModel {
  std::string Sprite;
  std::string SpriteAtNight;  // replaces `Sprite` in the black theme, unless it is empty
  // Position of the figure that says the tip: 0 is the left edge of the picture, and 1 is the right edge.
  float SpeakerPosition = 0.5f;
  std::string HeaderText;
  std::string DescriptionText;
  void Describe(engine::Fields& fields);  // Fields: picture, black, speaker, header, text
};
struct PauseWindowConfig {
  static constexpr std::string_view RecordName = "PauseTips";
  std::vector<PauseWindowContentModel> ContentModels;
  void Describe(engine::Fields& fields) { fields("tip", ContentModels); }
};

// Shows the picture of a tip, and keeps the tail of the speech bubble below the figure that says the tip. The
// size of the picture depends on the length of the text.
class TipPicture final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: image, tail
  void OnRectChanged() override { PlaceTail(); }
  void Show(const std::string& picture, float speakerPosition);

 private:
  void PlaceTail();

  base::Ref<engine::Image> _image;
  base::Ref<engine::Node> _tail;
  float _speakerPosition = 0.5f;
};

class PauseWindowView final : public ui::BaseWindowView {
 public:
  // Fields: difficulty, mistakes, mistakesFact (hidden if there is no limit), timer, picture, header, text,
  // resume
  void Describe(engine::Fields& fields) override;
  void Open(const PauseWindowControllerSettings& level, const PauseWindowContentModel& tip);
  const base::Ref<ui::VardButton>& ResumeButton() const { return _resumeButton; }

 private:
  void OnThemeChanged(const ui::Palette&) override { ShowPicture(); }
  void ShowPicture();

  PauseWindowContentModel _tip;
  base::Ref<ui::LocalizedText> _difficultyTitle;
  base::Ref<ui::LocalizedText> _mistakesTitle;
  base::Ref<engine::Node> _mistakesLimitRoot;
  base::Ref<SudokuTimerView> _sudokuTimerView;
  base::Ref<TipPicture> _icon;
  base::Ref<ui::LocalizedText> _contentHeaderTitle;
  base::Ref<ui::LocalizedText> _contentDescriptionTitle;
  base::Ref<ui::VardButton> _resumeButton;
};

class PauseWindowController final : public ui::AbstractWindowController<PauseWindowView>,
                                    public ui::IOpen<PauseWindowControllerSettings> {
 public:
  std::string ScreenId() const override;
  void Open(PauseWindowControllerSettings settings) override;
  bool OnBackKey() override;

 protected:
  void OnInit() override;
  void OnSubscribe() override;
  void OnUnload() override { StopWaitingForAd(); }

 private:
  PauseWindowContentModel TakeNextTip();
  void ResumeLevel(const std::string& closedBy);
  void StopWaitingForAd();
  void Close(bool wasAdShown, const std::string& closedBy);

  PauseWindowConfig _pauseWindowConfig;
  PauseWindowControllerSettings _settings;
  platform::InterstitialAd _interstitial;
  // Closes this window when the advertisement has finished playing, even if the player hasn't closed the
  // advertisement yet.
  base::Subscription _adCompletedSubscription;
  bool _isResuming = false;
};

}  // namespace game
