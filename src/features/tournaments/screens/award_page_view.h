// Shows the picture of a trophy with stars around it. A spinner replaces the picture while it is loading, and
// also if loading fails.
#pragma once

#include <cstdint>

#include "engine/scene/node.h"
#include "features/tournaments/awards_controller.h"
#include "ui/controls/picture_holder.h"

namespace tournaments {

class TournamentsAwardPageView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override {
    fields("award", _award);
    fields("loader", _loader);
    fields("stars", _stars);
  }

  void Load(TournamentsAwardsController& awards, std::uint32_t medalId) {
    _shown = _award->StateChanged.Subscribe([this](ui::PictureHolder::State state) {
      _loader->SetActive(state != ui::PictureHolder::State::Shown);
      _stars->SetActive(state == ui::PictureHolder::State::Shown);
    });
    _award->Load(awards.LoadMedalSprite(medalId, awards::AwardResourceType::Thumbnail));
  }
  void Unload() { _award->Clear(); }

 private:
  base::Ref<ui::PictureHolder> _award;
  base::Ref<engine::Node> _loader;
  base::Ref<engine::Node> _stars;
  base::Subscription _shown;
};

}  // namespace tournaments
