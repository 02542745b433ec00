/*
 * Connects the story book to the game in two separate steps. RegisterTypes() registers the classes
 * of the book's screen by name, and Bind() hands a new controller to the game's events controller.
 * Only Bind() looks at the feature configuration, so registering the types doesn't depend on
 * whether the book is enabled.
 */
#include "features/book/feature.h"

#include "features/book/book_controller.h"
#include "features/book/screens/book_screen.h"
#include "platform/services/feature_config.h"

namespace book {

// The names are plain strings, so renaming a class doesn't change the name under which it is
// registered.
void RegisterTypes(engine::Types& types) {
  types.Add<EventsBookStoryScreenController>("EventsBookStoryScreenController");
  types.Add<EventsBookStoryScreenView>("EventsBookStoryScreenView");
  types.Add<EventsBookStoryBookContentConfigurator>("EventsBookStoryBookContentConfigurator");
  types.Add<EventsBookStoryScreenButtons>("EventsBookStoryScreenButtons");
  types.Add<EventsBookStoryScreenMainButton>("EventsBookStoryScreenMainButton");
  types.Add<EventsBookStoryScreenPageButton>("EventsBookStoryScreenPageButton");
  types.Add<EventsBookStoryBookAnimation>("EventsBookStoryBookAnimation");
  types.Add<EventsBookStoryScreenSwipeDetector>("EventsBookStoryScreenSwipeDetector");
  types.Add<EventsBookStoryScrollArea>("EventsBookStoryScrollArea");
  types.Add<EventsBookStoryPageContent>("EventsBookStoryPageContent");
  types.Add<EventsBookStoryTextContainer>("EventsBookStoryTextContainer");
  types.Add<EventsBookStoryPicture>("EventsBookStoryPicture");
  types.Add<EventsBookStoryPicturePiece>("EventsBookStoryPicturePiece");
  types.Add<EventsBookStoryPagePictureAnimation>("EventsBookStoryPagePictureAnimation");
  types.Add<EventsBookStoryProgressBar>("EventsBookStoryProgressBar");
  types.Add<EventsBookStoryProgressBarSeparator>("EventsBookStoryProgressBarSeparator");
  types.Add<EventsBookStoryLevelsChain>("EventsBookStoryLevelsChain");
  types.Add<EventsBookStoryLevelElement>("EventsBookStoryLevelElement");
}

void Bind(core::Binding& project) {
  if (project.Get<platform::FeatureConfig>().IsAlwaysDisabled(platform::Feature::BookStory)) return;
  // If GetInstance() returns null, the book is left out. Otherwise, the new controller is moved
  // into the events controller, to which it also gets a reference.
  if (auto* events = project.GetInstance<events::EventsController>())
    events->Add(std::make_unique<EventsBookStoryController>(*events, project.Get<ui::PlaybackController>()));
}

}  // namespace book
