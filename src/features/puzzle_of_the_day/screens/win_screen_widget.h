// The win screen widget for the puzzle of the day. The player's places in the leaderboards are only shown if
// the device is online.
#pragma once

#include "features/puzzle_of_the_day/clock/connection_controller.h"
#include "game/flow/hooks/win_widgets.h"
#include "menu/win/settings_driven_widget.h"
#include "ui/controls/clicks.h"
#include "ui/controls/vard_button.h"
#include "ui/texts/localized_text.h"

namespace puzzle_of_the_day {

class SudokuOfTheDayWinScreenWidgetRow final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: title, value, noInternet (optional)
  void SetOnline(bool isOnline);                   // without the field noInternet, the value is always shown

  base::Ref<ui::LocalizedText> Title;
  base::Ref<ui::LocalizedText> Value;

 private:
  base::Ref<engine::Node> _noInternetIcon;
};

class SudokuOfTheDayWinScreenWidget final : public menu::SettingsDrivenWidget {
 public:
  // Fields: button, row (a list of four rows, which show the place in the country, the place in the world,
  // the time and the difficulty); plus those of the base class.
  void Describe(engine::Fields& fields) override;
  void Init() override;
  void Subscribe() override;
  void Unsubscribe() override;
  void Show() override;
  void Hide() override;
  float HeightThatCanBeHidden() const override { return 36; }  // the difficulty in the last row

 private:
  void FillRows();
  void TryConnect();
  void OnConnectionChecked(bool hasConnection);

  base::Ref<ui::VardButton> _button;
  std::vector<base::Ref<SudokuOfTheDayWinScreenWidgetRow>> _rows;
  base::Ref<SudokuOfTheDayConnectionController> _connection;
  SudokuOfTheDayConnectionController::CallbackId _connectionCallback = 0;
  engine::Tween _scheduledReconnection;
  bool _hasConnection = false;
  ui::Clicks _clicks;
};

class SudokuOfTheDayWinScreenWidgetProvider final : public game::BaseWidgetProvider {
 public:
  SudokuOfTheDayWinScreenWidgetProvider();

 private:
  void AddWidgetsInternal(game::WinScreenWidgets& widgets) override;
};

}  // namespace puzzle_of_the_day
