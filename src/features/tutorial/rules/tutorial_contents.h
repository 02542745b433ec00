// Selects the layout of a tutorial. The layouts are listed in "config/tutorials".
#pragma once

#include <map>

#include "engine/scene/layout.h"
#include "game/flow/start/tutorial_provider.h"

namespace tutorial {

struct TutorialContents {
  static constexpr std::string_view RecordName = "TutorialContents";
  engine::Template Classic, ClassicTablet;
  engine::Template Killer, KillerTablet;  // the version without animations
  engine::Template KillerAnimated, KillerAnimatedTablet;
  void Describe(engine::Fields& fields);

  using Models = std::map<base::TutorialType, engine::Template>;
  Models TutorialContentModels(bool isTablet, bool isAnimated) const;
};

class TutorialWindowContentProvider final : public game::ITutorialWindowContentProvider {
 public:
  explicit TutorialWindowContentProvider(TutorialContents::Models models) : _models(std::move(models)) {}

  bool HasContent(base::TutorialType type) const { return _models.contains(type); }
  // Returns null and logs an error if this tutorial has no pages.
  const engine::Template* GetContent(base::TutorialType type) const override;

 private:
  TutorialContents::Models _models;
};

}  // namespace tutorial
