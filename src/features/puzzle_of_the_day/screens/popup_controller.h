// A popup with the player's final places in the leaderboards of an earlier day.
#pragma once

#include "engine/draw/image.h"
#include "ui/controls/vard_button.h"
#include "ui/texts/localized_text.h"
#include "ui/windows/base_window_view.h"
#include "ui/windows/window_controller.h"

namespace puzzle_of_the_day {

struct SudokuOfTheDayPopupConfig {
  std::string CountryCode;
  int Global = 0;
  int LastGlobal = 0;  // 0 if there is no previous win
  int Local = 0;
  int LastLocal = 0;  // also 0 if the previous win was in another country
  float Rating = 0;   // 1 for the first place, close to 0 for the last one
  std::uint64_t TimeStamp = 0;
};

// A badge with an arrow that shows how many places the player has gained or lost.
class SudokuOfTheDayDynamicContainer final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: text, image, arrow
  void SetDynamics(int placesGained);              // 0 hides the badge

 private:
  base::Ref<ui::LocalizedText> _text;
  base::Ref<engine::Image> _image;
  base::Ref<engine::Node> _arrow;
};

class SudokuOfTheDayPopupView final : public ui::BaseWindowView {
 public:
  // Fields: close, country, global, local, globalDynamic, localDynamic, description; plus those of the base
  // class.
  void Describe(engine::Fields& fields) override;
  void ShowResult(const SudokuOfTheDayPopupConfig& config);

  base::Ref<ui::VardButton> CloseButton;

 private:
  base::Ref<ui::LocalizedText> _countryText;
  base::Ref<ui::LocalizedText> _globalRating;
  base::Ref<ui::LocalizedText> _localRating;
  base::Ref<SudokuOfTheDayDynamicContainer> _globalDynamic;
  base::Ref<SudokuOfTheDayDynamicContainer> _localDynamic;
  base::Ref<ui::LocalizedText> _description;
};

class SudokuOfTheDayPopupController final : public ui::AbstractWindowController<SudokuOfTheDayPopupView>,
                                            public ui::IOpen<SudokuOfTheDayPopupConfig> {
 public:
  std::string ScreenId() const override;
  void Open(SudokuOfTheDayPopupConfig config) override;
  bool OnBackKey() override;

 private:
  void OnSubscribe() override;

  SudokuOfTheDayPopupConfig _config;
};

}  // namespace puzzle_of_the_day
