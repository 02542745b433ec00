// A live event in which the player uncovers a story book by winning levels. The base class handles states,
// packages and timers.
#pragma once

#include "features/book/rules/balance.h"
#include "features/book/screens/book_ui.h"
#include "features/book/wire/book_saves.h"
#include "features/events/chains/chain_event.h"

namespace book {

class EventsBookStoryController;

class BookStoryEvent final : public events::ChainEventOf<EventPersistantData, EventBalance> {
 public:
  BookStoryEvent(EventsBookStoryController& controller, const events::MasterConfigEvent& config);

  EventsBookStoryController& Controller() const { return _controller; }
  BookUi& Ui() { return _ui; }

  // --- levels
  int CurrentLevelIndex() const;                        // 0 if it is unknown
  void SetCurrentLevel(int index, float progress = 0);  // `index` must be the index of a configured level
  std::uint32_t Stage() const override { return Data().CurrentStage; }
  void RequestLevel(base::Ref<engine::Node> playButton);
  // Returns the configured rewards, without types that the game can't show.
  std::vector<events::EventsReward> GetRewards() const;

  void EventLevelStarted(const events::EventPlayRequest& level) override;
  void EventLevelProgressChanged(const events::EventPlayRequest& level, float progress) override;
  // Counts the win even if the event has already expired.
  void EventLevelCompleted(const events::EventPlayRequest& level, std::uint32_t seconds,
                           const events::NamedAmounts& boosters) override;
  void EventLevelLose(const events::EventPlayRequest& level, std::uint32_t seconds) override;

  // --- called by the game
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
  void OnStateEntered() override;
  bool EndsWithoutPopup() const override;
  std::string FinishedStateName() const override;
  std::optional<std::string> FinishReason() const override;

  bool HasPlayerStarted() const override { return !Data().CurrentLevelId.empty(); }
  bool CanApplyNewBalance() const override { return !Data().IsCompleted; }
  std::string FindBalanceUpdateError(const EventBalance& newBalance,
                                     const SegmentRecord* newSegment) const override;
  void AdaptProgress(const SegmentRecord& newSegment) override;

  events::Additions ChapterParameter() const { return {{"chapter", int{Data().CurrentChapter}}}; }
  void Complete();

  EventsBookStoryController& _controller;
  // Set when the level changes. The saved CurrentLevelId isn't enough, because a book may contain the same
  // level id twice.
  std::optional<int> _currentLevelIndex;
  BookUi _ui{*this};
};

}  // namespace book
