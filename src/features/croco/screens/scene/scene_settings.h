// Settings and layouts of the croco quest's screen, read from the quest's resource pack. Most fields have the
// same name in the pack's file.
#pragma once

#include "engine/motion/tween.h"
#include "engine/scene/fields.h"
#include "engine/scene/layout.h"
#include "features/croco/rules/lagoon.h"

namespace croco {

struct OpeningAnimationSettings {
  float HeaderShowDuration = 0.3f;
  float ButtonShowDuration = 0.3f;
  float ButtonShowDelay = 0.15f;
  float ButtonShowOffset = -10;  // the button starts at its final height minus this value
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
  base::Vec2 DynamicIslandOffset;  // relative to the island's spot: x outwards, y upwards
  engine::Template DynamicIslandTemplateTablet;
  int DynamicIslandsTabletShowQueue = 2;  // this many spots in a row get an island
  int DynamicIslandsTabletHideQueue = 2;  // after them, this many spots get none
  std::vector<Island> IslandsVariants;

  void Describe(engine::Fields& fields);
};

struct CrocodilesSettings : PathRules {
  engine::Template Layout;
  base::Vec2 PlayersOffset{-2, 43};  // position of the players on a crocodile that faces right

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
  float JumpValue = 60;  // height of the arc
  float JumpDuration = 0.35f;
  float JumpFailValue = 80;  // for chicks that miss the first crocodile
  float JumpFailDuration = 0.42f;
  Squash SquattingBeforeJump{{1.4f, 0.9f}, 0.1f};
  Squash TakeOffScale{{0.9f, 1.1f}, 0.07f};
  Squash AscentScale{{1.15f, 0.85f}, 0.1f, 0.07f};
  Squash DescentScale{{0.8f, 1.1f}, 0.06f, 0.17f};
  Squash FirstBounceScale{{1.05f, 0.95f}, 0.07f};
  Squash SecondBounceScale{{0.95f, 1.05f}, 0.1f};
  float BounceScaleReleaseDuration = 0.48f;

  void Describe(engine::Fields& fields);
  float FullDuration() const;
};

struct PlayersSettings {
  engine::Template PlayerTemplate;
  float ExtraOffsetY = 6;
  int MinimalFailedCountPerMove = 3;
  float FallInterval = 0.06f;  // seconds between two chicks that fall from a crocodile
  base::Vec2 UserSize{38, 38};
  base::Vec2 EnemySize{30, 30};
  std::string UserColor;  // key of a colour, like those in BackgroundsPalette
  std::vector<std::string> BackgroundsPalette;
  std::vector<LinePattern> LinesPatterns;  // <Line> <Variant> <Position value="0 12"/> …
  croco::JumpSettings JumpSettings;

  void Describe(engine::Fields& fields);
};

struct ScrollSettings {
  float TopOffset = 340;  // space above the last crocodile
  float MaxSkySize = 200;
  OpeningAnimationSettings Open;
  engine::Template ChestTemplate;
  DecorationsSettings Decorations;
  CrocodilesSettings Crocodiles;
  PlayersSettings Players;

  void Describe(engine::Fields& fields);
  bool IsValid() const;  // returns true if a scene can be created from these settings
};

}  // namespace croco
