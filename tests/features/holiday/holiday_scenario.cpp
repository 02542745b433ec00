#include "tests/features/holiday/holiday_scenario.h"

#include "core/services/project_context.h"
#include "engine/draw/image.h"
#include "features/awards/awards_manager.h"
#include "features/events/content/package_store.h"
#include "tests/support/live_events.h"
#include "tests/support/made_pack.h"
#include "tools/drive/screen.h"

namespace holiday {

HolidayScenario::HolidayScenario() {
  setup.config = "holiday";
  setup.features = {{"awards", "events", "holiday"}};
}

void HolidayScenario::SetListedHoliday(const std::string& holiday) {
  setup.overlay = R"({"server": {"events": {"holiday": )" + holiday + "}}}";
}

void HolidayScenario::StartAndWaitForHoliday() {
  Start();
  ToMenu();
  WaitUntil("the holiday's balance", [] { return Holiday() && Holiday()->HasBalance(); });
}

void HolidayScenario::OpenScreen() {
  Tap("banner_holiday");
  GetTo(EventScreen);
  WaitUntilAnimationEnds();
}

void HolidayScenario::WaitUntilAnimationEnds() {
  const auto isButtonEnabled = [this](const char* name) {
    return Sees(name) && GetNode(name).Get<engine::Control>()->IsInteractable();
  };
  const auto isAnyButtonEnabled = [&] {
    return isButtonEnabled("safe/play") || isButtonEnabled("safe/main");
  };
  constexpr double MaxSeconds = 120;
  WaitUntil("the screen's button", isAnyButtonEnabled, MaxSeconds);
}

void HolidayScenario::WinEventLevel() {
  Tap("safe/play");
  GetTo("st_game");
  Win();
  GetTo("st_win");
}

// Popups of other features may open over the win screen at any time. Therefore, repeat the steps below until
// the event screen is open.
void HolidayScenario::ReturnToScreen() {
  const auto hasLeft = [this] {
    if (Stack().size() > 2 && Stack().at(1) == "st_win") GetTo("st_win");
    if (Screen() == "st_win") TryCommand("tap buttons/new_game");
    return Screen() == EventScreen;
  };
  WaitUntil("the holiday's screen", hasLeft);
}

void HolidayScenario::AddWins(int count) {
  for (int win = 0; win < count; ++win) Holiday()->LevelCompleted();
}

void HolidayScenario::ReplacePack(events::EventPackageType type,
                                  const std::map<std::string, std::string>& files) {
  const auto event = Holiday();
  const auto* package = GetPackage(event->StoredPackages().Current, type);
  base::WriteFileSafely(event->Framework().Packages().PathOf(*package), test::CreatePack(files));
}

void HolidayScenario::ReplaceBalance(const EventBalance& balance) {
  ReplacePack(events::EventPackageType::Levels,
              {{"balance.bytes", std::string(base::AsText(*serialization::Serialize(balance)))}});
  Holiday()->Packages().SetFlag(events::PackagesFlags::NeedUpdateBalance);
  Holiday()->TryUpdateBalance();
}

void HolidayScenario::ReplaceLevels(const std::vector<LevelBalance>& levels) {
  const SegmentBalance plan{.Levels = levels};
  ReplaceBalance({.Segments = {plan}});
}

std::shared_ptr<PreparationEvent> HolidayScenario::Holiday(int round) {
  return test::EventOfRound<PreparationEvent>(events::EventCoreType::PreparationForHoliday, round);
}

std::size_t HolidayScenario::CountMedals() {
  return core::ProjectContext::Get<awards::AwardsManager>().GetEventsAwards().size();
}

engine::Node& HolidayScenario::GetNode(const std::string& name) const {
  const engine::Node* node = drive::Screen(Engine()).FindActiveNode(name);
  if (!node) throw std::runtime_error("no node " + name);
  return const_cast<engine::Node&>(*node);
}

bool HolidayScenario::IsItemShown(const std::string& item) const {
  const engine::Node* node = drive::Screen(Engine()).FindActiveNode("items/" + item);
  return node && node->Get<engine::Image>()->Alpha() == 1;
}

std::vector<std::string> HolidayScenario::TakeValues(const std::string& event, const std::string& parameter) {
  std::vector<std::string> values;
  for (const core::Json& parameters : TakeEvents(event)) {
    const core::Json holiday("holiday");
    if (parameters.Get("lo_type") != holiday && parameters.Get("module") != holiday) continue;
    const core::Json& value = parameters.Get(parameter);
    values.push_back(value.AsText().value_or(value.ToText()));
  }
  return values;
}

}  // namespace holiday
