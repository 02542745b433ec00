// Which pages explain which mode: "config/tutorials" names their layouts.
#pragma once

#include <map>

#include "engine/scene/layout.h"
#include "game/flow/start/tutorial_provider.h"

namespace tutorial {

struct TutorialContents {
  static constexpr std::string_view RecordName = "TutorialContents";
  engine::Template Classic, ClassicTablet;
  engine::Template Killer, KillerTablet;  // still pictures
  engine::Template KillerAnimated, KillerAnimatedTablet;
  void Describe(engine::Fields& fields);

  using Models = std::map<base::TutorialType, engine::Template>;
  Models TutorialContentModels(bool isTablet, bool isAnimated) const;
};

class TutorialWindowContentProvider final : public game::ITutorialWindowContentProvider {
 public:
  explicit TutorialWindowContentProvider(TutorialContents::Models models) : _models(std::move(models)) {}

  bool HasContent(base::TutorialType type) const { return _models.contains(type); }
  // Logs an error for a type without pages.
  const engine::Template* GetContent(base::TutorialType type) const override;

 private:
  TutorialContents::Models _models;
};

}  // namespace tutorial
