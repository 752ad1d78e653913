// How the lists in the popups and tool windows of a view look.
#pragma once

namespace kwv {

class TqvContainer;
class TqvCustomGridView;

// Gives a list the look of the view and the font of its parent, and takes its frame away in every state.
void StyleAsPartOfView(TqvContainer& list, const TqvCustomGridView& view);

}  // namespace kwv
