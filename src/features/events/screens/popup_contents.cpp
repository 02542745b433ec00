#include "features/events/screens/popup_contents.h"

#include "engine/scene/fields.h"
#include "engine/scene/node.h"
#include "engine/text/text.h"
#include "features/awards/awards_manager.h"
#include "features/events/event_instance.h"
#include "ui/controls/picture_holder.h"

namespace events {

void CommonFinishAwardContent::Describe(engine::Fields& fields) {
  fields("award", _award);
}

void CommonFinishAwardContent::Show(EventInstance& event) {
  if (const std::uint32_t id = event.FirstAwardId())
    _award->Load(event.Framework().Game().Awards.SpriteRequest(id, awards::AwardResourceType::Thumbnail));
  else
    _award->Clear();
}

void CommonFinishAwardContent::OnEnable() {
  _award->Retry();
}

void CommonSliderPage::Describe(engine::Fields& fields) {
  fields("key", _localizationKey);
  fields("words", _text);
  fields.Optional("award", _award);
  fields.Optional("withAward", _shownWithAward);
  fields.Optional("counter", _counter);
}

void CommonSliderPage::Show(EventInstance& event, const CommonPage& page) {
  if (!_localizationKey.empty()) _text->SetText(event.Assets().Text(_localizationKey));
  if (_counter) _counter->SetText(page.Counter);
  if (!_award) return;
  _awardSubscription.Clear();
  if (_shownWithAward) {
    _shownWithAward->SetActive(false);
    _awardSubscription.Listen(_award->StateChanged, [this](ui::PictureHolder::State state) {
      const bool isAwardVisible = state == ui::PictureHolder::State::Shown;
      _shownWithAward->SetActive(isAwardVisible);
    });
  }
  if (page.AwardId != 0)
    _award->Load(
        event.Framework().Game().Awards.SpriteRequest(page.AwardId, awards::AwardResourceType::Thumbnail));
}

}  // namespace events
