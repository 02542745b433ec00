// The screen of a postcard event. The player selects a stamp and plays its level. After the last stamp of a
// card, the next card is shown.
#pragma once

#include "features/seasons/screens/event_screen.h"
#include "features/seasons/screens/postcards/postcard_play_button.h"
#include "features/seasons/screens/postcards/postcard_screen_configurator.h"
#include "features/seasons/screens/postcards/postcards_viewer.h"
#include "features/seasons/screens/widgets/paginator.h"
#include "ui/effects/particle_effect.h"

namespace seasons {

class PostcardScreenVc final : public LiveOpsEventScreenBase, public ui::IHideAnimation {
 public:
  // Fields: configurator, cards, paginator, play, burst; plus those of the base class
  void Describe(engine::Fields& fields) override;
  const LiveOpsLevel* CurrentLevel() const override { return _selected ? &_selected->Level() : nullptr; }

 private:
  void OnInit() override;
  void OnShow() override;
  void HideLogic(ui::Action onComplete) override;
  void PlayHide(ui::Action hideLogic, ui::Action onComplete) override;
  void OnSubscribe() override;
  void OnUnsubscribe() override;
  void OnOrientationChanged(ui::VardScreenOrientation orientation) override;
  int PageForTutorial() const override { return _cards->SelectedSlideIndex(); }
  void OnPreviewClick() override;

  void SetUpCards();
  std::vector<PostcardStage> GetStages() const;
  void MoveToFirstShownCard();
  void ResetPreview(bool isPopupComing);
  void LoadOtherCardsInTurn();
  void RestoreHiddenPreview();
  void UpdateLayout();
  bool TryShowRewardPopup();
  void ShowRewardOfCard(int completedCard, const RewardItems& rewards);
  void ShowRewardAnimation(int cardIndex, ui::Action onFinished);
  void Select(PostcardLevelView* tile);
  void OnLevelClick(PostcardLevelView& tile);
  void OnPlayButtonClick();
  void OnMove(int index, bool withAnimation);
  void TryPlaySelected();

  base::Ref<LiveOpsPostcardScreenDynamicConfigurator> _configurator;
  base::Ref<PostcardsViewer> _cards;
  base::Ref<LiveOpsPaginator> _paginator;
  base::Ref<PostcardPlayButton> _playButton;
  base::Ref<ui::ParticleEffect> _winParticles;

  base::Ref<PostcardLevelView> _selected;
  int _playableCardIndex = 0;  // index; equals the number of cards if all are complete
  bool _wasVisible = false;    // whether the screen has stopped accepting input since it was shown
  base::Subscription _safeAreaApplied;
};

}  // namespace seasons
