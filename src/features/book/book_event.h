// One book: which of its levels is the next, and what a won level does to it. Its states, packages and timers
// are those of all chains.
#pragma once

#include "features/book/screens/book_ui.h"
#include "features/book/wire/book_balance.h"
#include "features/book/wire/book_saves.h"
#include "features/events/chains/chain_event.h"

namespace book {

class EventsBookStoryController;

class BookStoryEvent final : public events::ChainEventOf<EventPersistantData, EventBalance> {
 public:
  BookStoryEvent(EventsBookStoryController& module, const events::MasterConfigEvent& config);

  EventsBookStoryController& Controller() const { return _controller; }
  BookUi& Ui() { return _ui; }

  // --- its levels
  int CurrentLevelIndex() const;                        // 0 before the first is chosen, and without a balance
  void SetCurrentLevel(int index, float progress = 0);  // one of its balance
  std::uint32_t Stage() const override { return Data().CurrentStage; }
  void RequestLevel(base::Ref<engine::Node> playButton);
  std::vector<events::EventsReward> GetRewards() const;  // of its balance, as far as the game shows them

  void EventLevelStarted(const events::EventPlayRequest& level) override;
  void EventLevelProgressChanged(const events::EventPlayRequest& level, float progress) override;
  // Always counts for the current level, also when its time is over.
  void EventLevelCompleted(const events::EventPlayRequest& level, std::uint32_t seconds,
                           const events::Boosters& boosters) override;
  void EventLevelLose(const events::EventPlayRequest& level, std::uint32_t seconds) override;

  // --- what the game asks about it
  engine::Template BannerView() override;
  void OnBannerClick() override;
  bool OpenEventScreen(const std::string& placement) override {
    return _ui.OpenEventScreen(placement, false);
  }
  bool OpenByDeeplink() override;
  std::optional<events::EventPlayInfo> GetEventInfo() override;
  std::optional<std::string> GetEventTitle() override;
  std::optional<events::EventWinScreenData> GetWinScreenData() override;
  std::optional<ui::EventActionSheetData> GetActionSheetData() override;

 private:
  void OnStateStored() override;
  void OnStateEntered() override;
  bool EndsWithoutPopup() const override;
  std::string FinishedStateName() const override;
  std::optional<std::string> FinishReason() const override;

  bool HasBegun() const override { return !Data().CurrentLevelId.empty(); }
  bool TakesNewBalance() const override { return !Data().IsCompleted; }
  void Prepare(EventBalance& balance) const override;
  std::string CheckBalance(const EventBalance& balance) const override;
  std::string CheckUpdate(const EventBalance& fresh, const SegmentRecord* segment) const override;
  void MoveToSegment(const SegmentRecord& fresh) override;

  events::Additions ChapterAddition() const { return {{"chapter", int{Data().CurrentChapter}}}; }
  void Complete();

  EventsBookStoryController& _controller;
  std::optional<int> _currentLevelIndex;  // once it was set: a balance may have an id twice
  BookUi _ui{*this};
};

}  // namespace book
