// The screen of a postcard event. The player chooses a stamp and plays its level; a card whose last stamp has
// gone celebrates, the reward popup follows, and then the next card comes.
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
  void Describe(engine::Fields& fields) override;  // and: configurator, cards, paginator, play, burst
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

  void MakeCards();
  void ShowOtherCardsInTurn();
  void Relayout();
  bool TryShowRewardPopup();
  void ShowRewardAnimation(int cardIndex, ui::Action then);
  void Select(PostcardLevelView* tile);
  void OnLevelClick(PostcardLevelView& tile);
  void OnPlayButtonClick();
  void OnMove(int index, bool withAnimation);
  void TryRun();

  base::Ref<LiveOpsPostcardScreenDynamicConfigurator> _configurator;
  base::Ref<PostcardsViewer> _cards;
  base::Ref<LiveOpsPaginator> _paginator;
  base::Ref<PostcardPlayButton> _playButton;
  base::Ref<ui::ParticleEffect> _burst;

  base::Ref<PostcardLevelView> _selected;
  int _playableCard = 0;     // one beyond the last when all are complete
  bool _wasVisible = false;  // and has been covered since
  base::Subscription _safeAreaApplied;
};

}  // namespace seasons
