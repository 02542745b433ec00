// A live event in which the player crosses a lagoon on the backs of crocodiles, together with bots (simulated
// players), by winning several levels in a row.
#pragma once

#include "features/croco/quest_progress.h"
#include "features/croco/screens/pack_data.h"
#include "features/croco/screens/quest_ui.h"
#include "features/events/contests/contest_event.h"
#include "features/events/rules/onboarding.h"

namespace croco {

class CrocoQuestEvent final : public events::ContestEvent {
 public:
  CrocoQuestEvent(events::ContestModule& module, const events::MasterConfigEvent& config,
                  events::ContestData::RecordPointer record, bool useOpenFade);
  void Initialize() override;

  std::uint32_t Segment() const override { return QuestData().Segment; }
  bool IsWon() const { return HasResult(); }
  CrocoQuestEventProgressController& Progress() { return _progress; }
  events::ContestOnboarding& Onboarding() { return _onboarding; }
  CrocoQuestUi& Ui() { return _ui; }
  const PackContents& Packs() const { return _packs; }

  // --- levels
  void RequestStartLevel(base::Ref<engine::Node> playButton);  // opens the menu if the quest is finished
  // These functions do nothing if the quest has its own levels.
  void AnyLevelCompleted();
  void AnyLevelLose();
  // Called for quests that have their own sequence of levels. These levels count even after the quest has
  // expired.
  void EventLevelStarted(const events::EventPlayRequest& level) override;
  void EventLevelCompleted(const events::EventPlayRequest& level, std::uint32_t seconds,
                           const events::NamedAmounts& boosters) override;
  void EventLevelLose(const events::EventPlayRequest& level, std::uint32_t seconds) override;

  // --- banner, event screen and texts
  engine::Template BannerView() override { return _packs.Banner; }
  bool OpenEventScreen(const std::string& placement) override { return _ui.TryOpenEventScreen(placement); }
  bool OpenByDeeplink() override;
  bool CanShowFinishPopup(events::FinishPopupLocation location) const override;
  std::optional<std::string> GetEventTitle() override;
  std::optional<events::EventWinScreenData> GetWinScreenData() override;
  std::optional<ui::EventActionSheetData> GetActionSheetData() override;
  std::string GetProgressText(std::string_view textKey, std::uint32_t count, std::uint32_t total) const;

  void ReportInvalidPackage(const events::MasterConfigEventPackage& package,
                            std::string_view message) const override;

 private:
  std::string ReadPack(events::EventPackageType type, ui::Pack& pack) override;
  bool ValidateLevels(const events::MasterConfigEventPackage& package) override;
  void OnFirstLaunch() override;
  void StartCheckComplete() override;
  void OnFinishStored() override;
  void OnRetiring() override;
  bool OpenFinishPopup(events::FinishPopupLocation location, Action onOpen, Action onClosed) override;
  void CloseEventScreen() override { _ui.CloseEventScreen(); }

  CrocoQuestEventMetaData& QuestData() const { return static_cast<CrocoQuestEventMetaData&>(MetaData()); }
  std::uint8_t SelectSegment();  // selects the player's group on the first call
  void ReportMissingColours(std::string_view windowName, std::span<const std::string> missingKeys) const;

  CrocoQuestEventProgressController _progress{*this};
  events::ContestOnboarding _onboarding;
  PackContents _packs;
  CrocoQuestUi _ui;
  base::Scope _subscriptions;
};

}  // namespace croco
