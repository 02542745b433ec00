// The result of a solved puzzle, told on a later day: the final places, and how they differ from the win
// before.
#pragma once

#include "engine/draw/image.h"
#include "ui/controls/vard_button.h"
#include "ui/texts/localized_text.h"
#include "ui/views/base_window_view.h"
#include "ui/windows/window_controller.h"

namespace puzzle_of_the_day {

struct SudokuOfTheDayPopupConfig {
  std::string CountryCode;
  int Global = 0;
  int LastGlobal = 0;  // 0: none
  int Local = 0;
  int LastLocal = 0;  // 0: none, or in another country
  float Rating = 0;   // the share of players who were slower
  std::uint64_t TimeStamp = 0;
};

// A badge with an arrow: by how many places the player has risen or fallen.
class SudokuOfTheDayDynamicContainer final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // text, image, arrow
  void SetDynamics(int risen);                     // 0 hides it

 private:
  base::Ref<ui::LocalizedText> _text;
  base::Ref<engine::Image> _image;
  base::Ref<engine::Node> _arrow;
};

class SudokuOfTheDayPopupView final : public ui::BaseWindowView {
 public:
  // And: close, country, global, local, globalDynamic, localDynamic, description
  void Describe(engine::Fields& fields) override;
  void Fill(const SudokuOfTheDayPopupConfig& config);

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
