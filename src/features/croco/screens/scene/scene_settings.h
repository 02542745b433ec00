// The figures and templates of the quest's screen, as its resources pack gives them. In the file each field
// has the name of its member.
#pragma once

#include "engine/motion/tween.h"
#include "engine/scene/fields.h"
#include "engine/scene/layout.h"
#include "features/croco/rules/lagoon.h"

namespace croco {

struct OpenSettings {
  float HeaderShowDuration = 0.3f;
  float ButtonShowDuration = 0.3f;
  float ButtonShowDelay = 0.15f;
  float ButtonShowOffset = -10;  // it comes from its height less this
  float ScrollShowDuration = 0.5f;
  float ScrollShowFromPos = 0.5f;
  base::Curve ScrollShowEase{0, 0, 0.58f, 1};
  base::Curve ButtonHeaderShowEase{0.25f, 0.1f, 0.25f, 1};

  void Describe(engine::Fields& fields);
};

struct DecorationsSettings {
  struct Island {
    int DecorationTypeId = 0;
    std::string Sprite;
    void Describe(engine::Fields& fields);
  };
  engine::Template DynamicIslandTemplate;
  base::Vec2 DynamicIslandOffset;  // from its spot: outwards, and up
  engine::Template DynamicIslandTemplateTablet;
  int DynamicIslandsTabletShowQueue = 2;  // so many spots in a row get one,
  int DynamicIslandsTabletHideQueue = 2;  // then so many get none
  std::vector<Island> IslandsVariants;

  void Describe(engine::Fields& fields);
};

struct CrocodilesSettings : PathRules {
  engine::Template Layout;
  base::Vec2 PlayersOffset{-2, 43};  // where the flock stands on one that faces right

  void Describe(engine::Fields& fields);
};

struct JumpSettings {
  struct Squash {
    base::Vec2 Scale;
    float Duration = 0;
    float Delay = 0;  // after the take-off
    void Describe(engine::Fields& fields);
  };
  engine::Ease JumpEase = engine::Ease::InOutQuad;
  float JumpValue = 60;  // the height of the arc
  float JumpDuration = 0.35f;
  float JumpFailValue = 80;  // of those who miss the first crocodile
  float JumpFailDuration = 0.42f;
  Squash SquattingBeforeJump{{1.4f, 0.9f}, 0.1f};
  Squash JumpScale1{{0.9f, 1.1f}, 0.07f};
  Squash JumpScale2{{1.15f, 0.85f}, 0.1f, 0.07f};
  Squash JumpScale3{{0.8f, 1.1f}, 0.06f, 0.17f};
  Squash BounceScale1{{1.05f, 0.95f}, 0.07f};
  Squash BounceScale2{{0.95f, 1.05f}, 0.1f};
  float BounceScaleReleaseDuration = 0.48f;

  void Describe(engine::Fields& fields);
  float FullDuration() const;
};

struct PlayersSettings {
  engine::Template PlayerTemplate;
  float ExtraOffsetY = 6;
  int MinimalFailedCountPerMove = 3;
  float FallInterval = 0.06f;  // between two who fall from a crocodile
  base::Vec2 UserSize{38, 38};
  base::Vec2 EnemySize{30, 30};
  std::string UserColor;  // keys of the quest's colours
  std::vector<std::string> BackgroundsPalette;
  std::vector<LinePattern> LinesPatterns;  // <Line> <Variant> <Position value="0 12"/> …
  croco::JumpSettings JumpSettings;

  void Describe(engine::Fields& fields);
};

struct ScrollSettings {
  float TopOffset = 340;  // above the last crocodile
  float MaxSkySize = 200;
  OpenSettings Open;
  engine::Template ChestTemplate;
  DecorationsSettings Decorations;
  CrocodilesSettings Crocodiles;
  PlayersSettings Players;

  void Describe(engine::Fields& fields);
  bool IsSound() const;  // a scene can be built from it
};

}  // namespace croco
