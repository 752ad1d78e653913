// A loop inside a call, such as that of a modal form, may run for weeks. The calls around it don't know what is made
// while it runs, so that is freed meanwhile (released.h). What was there before waits until the loop is over.
#pragma once

namespace kwv {

class TComponent;

void BeginInnerLoop();
void EndInnerLoop();

// Each component tells when it is made and when its memory goes.
void NoteMade(const TComponent& component);
void NoteFreed(const TComponent& component);

}  // namespace kwv
