/*
 * Keeps the running games in a linked list, with the newest at the head and each one pointing to
 * the game started before it.
 */
#include "core/services/project_context.h"

namespace core {

namespace {
ProjectContext*& CurrentContext() {
  static ProjectContext* current = nullptr;
  return current;
}
}  // namespace

ProjectContext::ProjectContext() : _previous(CurrentContext()) {
  CurrentContext() = this;
  _registry.RegisterContext(*_services);
}

ProjectContext::~ProjectContext() {
  _services.reset();  // first, because services may use this context in their destructors
  // Follows the links themselves, so that the same assignment removes the head or, if an older
  // game ends first, one further down.
  ProjectContext** link = &CurrentContext();
  while (*link && *link != this) link = &(*link)->_previous;
  if (*link) *link = _previous;
}

ProjectContext* ProjectContext::Current() {
  return CurrentContext();
}

GlobalContext& ProjectContext::GetGlobalContext() {
  if (!CurrentContext()) throw ENotInitializedException("ProjectContext");
  return CurrentContext()->_registry;
}

}  // namespace core
