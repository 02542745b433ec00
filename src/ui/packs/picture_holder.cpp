#include "ui/packs/picture_holder.h"

#include "engine/scene/node.h"

namespace ui {

void PictureHolder::Describe(engine::Fields& fields) {
  fields("image", _image);
  fields.Optional("loading", _loading);
  fields.Optional("failed", _failed);
  fields.Optional("default", _default);
}

void PictureHolder::OnDestroy() {
  _waiting = {};
  _picture = nullptr;
}

// Releases the current picture only after making the new request. This way, the picture stays in memory if it
// is requested again.
void PictureHolder::Load(engine::PictureRequest request) {
  _waiting = {};
  _request = request;
  const int changesBefore = _changes;
  base::Subscription waiting = request([this](engine::SharedPicture picture) {
    const State state = picture ? State::Shown : State::Failed;
    Enter(state, std::move(picture));
  });
  if (_changes != changesBefore) return;
  _waiting = std::move(waiting);
  Enter(State::Loading);
}

void PictureHolder::Retry() {
  if (_state == State::Failed) Load(_request);
}

void PictureHolder::ShowDefault() {
  _waiting = {};
  Enter(State::Default);
}

void PictureHolder::Clear() {
  _waiting = {};
  Enter(State::Empty);
}

void PictureHolder::Enter(State state, engine::SharedPicture picture) {
  ++_changes;
  _state = state;
  _image->SetPicture(picture.get());
  _picture = std::move(picture);
  _image->SetEnabled(state == State::Shown);
  if (_loading) _loading->SetActive(state == State::Loading);
  if (_failed) _failed->SetActive(state == State::Failed);
  if (_default) _default->SetActive(state == State::Default);
  StateChanged.Invoke(state);
}

}  // namespace ui
