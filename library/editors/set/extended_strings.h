// The texts of the extended family of editors. Most belong to editors that an application brings itself; they are
// registered here so that a translation finds them all in one place.
#pragma once

#include "library/base/resource_strings.h"

namespace kwv {

inline constexpr ResourceString ExtendedEditStrings[] = {
    {"sqvSEditRepositoryColorComboBoxItem", "ColorComboBox |Represents a editor with color functionality"},
    {"sqvSEditRepositoryFontNameComboBoxItem", "FontNameComboBox |Represents a editor with font functionality"},
    {"sqvSEditRepositoryLabelItem", "Label|Represents a Label"},
    {"sqvSEditRepositoryProgressBarItem", "ProgressBar|Represents a ProgressBar"},
    {"sqvSEditRepositoryTrackBarItem", "TrackBar|Represents a TrackBar"},
    {"sqvSEditRepositorySpinButtonItem", "SpinButton|Represents a SpinButton"},
    {"sqvSEditRepositoryCheckComboBox", "CheckComboBox|Represents a CheckComboBox"},
    {"sqvSEditRepositoryShellComboBoxItem", "ShellComboBox|Represents a combo box with a dropdown shell tree view"},
    {"sqvSEditRepositoryCheckGroupItem", "CheckGroup|Represents a group of check boxes"},
    {"sqvUDAssociated", " is already associated with "},
    {"sqvHotZoneStyleMediaPlayer9", "MediaPlayer9"},
    {"sqvHotZoneStyleMediaPlayer8", "MediaPlayer8"},
    {"sqvHotZoneStyleXPTaskBar", "XPTaskBar"},
    {"sqvHotZoneStyleSimple", "Simple"},
    {"sqvLoadingFonts", "Loading ..."},
    {"qvSEditCheckGroupCaptionStateDelimiter", ": "},
    {"qvSEditCheckGroupFilterColumnSeparator", "; "},
    {"qvSEditCheckGroupChecked", "Checked"},
    {"qvSEditCheckGroupGrayed", "Grayed"},
    {"qvSEditCheckGroupUnchecked", "Unchecked"},
    {"qvSCheckComboBoxStatesItemsPropertyDlgCaption", "qvCheckComboBox - CheckStates editor"},
    {"qvSCheckControlIncorrectItemCount",
     "The number of items cannot be greater than 64, if the EditValueFormat is cvfInteger"},
    {"qvSCheckGroupStatesItemsPropertyDlgCaption", "qvCheckGroup - CheckStates editor"},
    {"qvSCheckComboBoxEmptySelectionText", "None selected"},
    {"qvSColorComboBoxDefaultDescription", "Color not selected"},
    {"qvSEditRichEditLibraryError", "Cannot load a RichEdit library"},
    {"qvSEditRichEditLineInsertionError", "RichEdit line insertion error"},
    {"qvSEditRichEditLoadFail", "Failed to Load Stream"},
    {"qvSEditRichEditSaveFail", "Failed to Save Stream"},
    {"qvSEditRichEditSelectionSaveFail", "Failed to selection Save Stream"},
    {"qvSEditRichEditOleInterfaceFail", "RichEdit: failed to get IRichEditOle interface"},
    {"qvSEditRichEditCallBackFail", "RichEdit: failed to set callback"},
    {"qvSEditRichEditLinkFail", "RichEdit: cannot link to an invalid source"},
    {"sqvSEditRepositoryRichEditItem", "RichEdit|RichEdit control"},
    {"qvSEditRichEditUndoCaption", "&Undo"},
    {"qvSEditRichEditRedoCaption", "&Redo"},
    {"qvSEditRichEditCutCaption", "Cu&t"},
    {"qvSEditRichEditCopyCaption", "&Copy"},
    {"qvSEditRichEditPasteCaption", "&Paste"},
    {"qvSEditRichEditDeleteCaption", "&Delete"},
    {"qvSEditRichEditSelectAllCaption", "Select &All"},
};
inline QString ExtendedEditString(StringOf<ExtendedEditStrings> name) { return GetLibraryResourceString(name); }

}  // namespace kwv
