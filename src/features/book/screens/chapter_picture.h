// A chapter's picture under its five paper pieces, with the bar below it.
#pragma once

#include "engine/draw/mask.h"
#include "features/book/screens/progress_bar.h"

namespace book {

// The cover of one piece. It carries the number of the level that opens it.
class EventsBookStoryPicturePiece final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // image (has its shape), text
  engine::Image& Image() const { return *_image; }
  void SetInProgress(int number);
  void SetFinishedState() { node().SetActive(false); }

 private:
  base::Ref<engine::Image> _image;
  base::Ref<engine::Text> _text;
};

// The part of the picture that a piece hides sinks onto it from above, and takes its place. Its node has the
// piece's shape for that, and lies outside the picture's frame, which would cut it.
class EventsBookStoryPagePictureAnimation final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // group, mask, masked (a copy of the whole picture)
  engine::Sequence CreateSequence(EventsBookStoryPicturePiece& piece, const engine::Image& picture);

 private:
  void SetStartValues(const EventsBookStoryPicturePiece& piece, const engine::Image& picture);

  base::Ref<engine::OpacityGroup> _group;
  base::Ref<engine::Mask> _mask;
  base::Ref<engine::Image> _masked;
};

class EventsBookStoryPicture final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // image, the list piece, bar, reveal, flare
  std::string Errors() const;

  void SetInProgressState(const EventsBookStoryPageData& page);
  void SetFinishedState(const std::string& picture);

  engine::Sequence CreateProgressAnimation(const PagesChange& change);  // the bar, then the piece that opens
  engine::Sequence CreateFlareAnimation(const PagesChange& change);     // over what is open
  engine::Sequence CreateContainerSizeAnimation();                      // the bar makes room for the text

 private:
  void SetContentState(bool isInProgress, const std::string& picture);
  EventsBookStoryPicturePiece& PieceOf(int stage) const;

  base::Ref<engine::Image> _pictureImage;
  std::vector<base::Ref<EventsBookStoryPicturePiece>> _picturePieces;
  base::Ref<EventsBookStoryProgressBar> _progressBar;
  base::Ref<EventsBookStoryPagePictureAnimation> _pictureAnimation;
  base::Ref<engine::Node> _flare;  // among the pieces
};

}  // namespace book
