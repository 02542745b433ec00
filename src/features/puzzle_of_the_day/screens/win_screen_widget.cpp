#include "features/puzzle_of_the_day/screens/win_screen_widget.h"

#include "base/terms/window_ids.h"
#include "core/services/project_context.h"
#include "features/puzzle_of_the_day/screens/texts.h"
#include "features/puzzle_of_the_day/sudoku_of_the_day_controller.h"
#include "ui/texts/localization_extension.h"

namespace puzzle_of_the_day {

using core::ProjectContext;

namespace {

constexpr float ReconnectDelaySeconds = 3;

}  // namespace

void SudokuOfTheDayWinScreenWidgetRow::Describe(engine::Fields& fields) {
  fields("title", Title);
  fields("value", Value);
  fields.Optional("noInternet", _noInternetIcon);
}

void SudokuOfTheDayWinScreenWidgetRow::SetOnline(bool isOnline) {
  if (!_noInternetIcon) return;
  _noInternetIcon->SetActive(!isOnline);
  Value->node().SetActive(isOnline);
}

// --- widget

void SudokuOfTheDayWinScreenWidget::Describe(engine::Fields& fields) {
  SettingsDrivenWidget::Describe(fields);
  fields("button", _button);
  fields("row", _rows);
}

void SudokuOfTheDayWinScreenWidget::Init() {
  _connection = ProjectContext::Get<SudokuOfTheDayConnectionController>();
  for (const auto& row : _rows) row->SetOnline(_hasConnection);
  FillRows();
  TryConnect();
}

void SudokuOfTheDayWinScreenWidget::FillRows() {
  const auto& model = ProjectContext::Get<SudokuOfTheDayModel>();
  const auto& localization = ProjectContext::Get<ui::LocalizationController>();
  const auto& lastWin = ProjectContext::Get<SudokuOfTheDaySerializationController>().Data().PassedLevel;
  const auto difficulty = static_cast<base::LevelDifficulty>(lastWin.Difficulty);
  enum { Country, World, Time, Difficulty };  // the order of the rows in the layout
  _rows.at(Country)->Title->SetKey(
      SudokuOfTheDayLocalizationHelper::GetCountryKey(localization, model.CountryCode));
  _rows.at(Country)->Value->SetText(FormatPlace(localization, model.LastLocalPlayerPlace));
  _rows.at(World)->Value->SetText(FormatPlace(localization, model.LastGlobalPlayerPlace));
  _rows.at(Time)->Value->SetText(FormatLocalizedTime(localization, model.PassedTime()));
  _rows.at(Difficulty)->Value->SetKey(ui::ToLocalizationKeyWinScreen(difficulty));
}

void SudokuOfTheDayWinScreenWidget::TryConnect() {
  if (!_connection || _hasConnection) return;
  _scheduledReconnection.Kill();
  _connection->RemoveCallback(_connectionCallback);
  constexpr bool forcesPing = true;
  _connectionCallback = _connection->TryConnect(
      WhileAlive([this](bool isOnline) { OnConnectionChecked(isOnline); }), forcesPing);
}

void SudokuOfTheDayWinScreenWidget::OnConnectionChecked(bool hasConnection) {
  _hasConnection = hasConnection;
  for (const auto& row : _rows) row->SetOnline(hasConnection);
  if (!hasConnection) _scheduledReconnection = After(ReconnectDelaySeconds, [this] { TryConnect(); });
}

void SudokuOfTheDayWinScreenWidget::Show() {
  TryConnect();
  node().SetActive(true);
}

void SudokuOfTheDayWinScreenWidget::Hide() {
  _scheduledReconnection.Kill();
}

void SudokuOfTheDayWinScreenWidget::Subscribe() {
  _clicks.Add(_button, [] {
    constexpr std::string_view Screen = base::WindowsId::SudokuOfTheDayWinScreen;
    ProjectContext::Get<SudokuOfTheDayAnalytics>().SendScreenAction(Screen, "see_all");
    ProjectContext::Get<SudokuOfTheDayController>().OpenLeaderboard(Screen);
  });
  TryConnect();  // a popup that covered the screen may have cancelled the last check
}

void SudokuOfTheDayWinScreenWidget::Unsubscribe() {
  _clicks.Clear();
  if (_connection) _connection->RemoveCallback(_connectionCallback);
}

// --- provider

SudokuOfTheDayWinScreenWidgetProvider::SudokuOfTheDayWinScreenWidgetProvider()
    : BaseWidgetProvider({base::GameType::Default, base::GameType::DailyChallenge,
                          base::GameType::EventsLimited, base::GameType::LiveOps,
                          base::GameType::MathPuzzle}) {}

void SudokuOfTheDayWinScreenWidgetProvider::AddWidgetsInternal(game::WinScreenWidgets& widgets) {
  widgets.push_back(std::make_shared<game::DefaultWinScreenWidgetWrapper>(
      engine::Template("layouts/puzzle_of_the_day/win_widget")));
}

}  // namespace puzzle_of_the_day
