// The texts of the editors.
#pragma once

#include "library/base/resource_strings.h"

namespace kwv {

inline constexpr ResourceString EditStrings[] = {
    {"qvSEditButtonCancel", "Cancel"},
    {"qvSEditButtonOK", "OK"},
    {"qvSEditDateConvertError", "Could not convert to date"},
    {"qvSEditInvalidRepositoryItem", "The repository item is not acceptable"},
    {"qvSEditNumericValueConvertError", "Could not convert to numeric value"},
    {"qvSEditPopupCircularReferencingError", "Circular referencing is not allowed"},
    {"qvSEditPostError", "An error occured during posting edit value"},
    {"qvSEditTimeConvertError", "Could not convert to time"},
    {"qvSEditValidateErrorText", "Invalid input value. Use escape key to abandon changes"},
    {"qvSEditValueOutOfBounds", "Value out of bounds"},

    // Truth values.
    {"qvSEditCheckBoxChecked", "True"},
    {"qvSEditCheckBoxGrayed", ""},
    {"qvSEditCheckBoxUnchecked", "False"},
    {"qvSRadioGroupDefaultCaption", ""},
    {"qvSTextTrue", "True"},
    {"qvSTextFalse", "False"},

    // The BLOB editor.
    {"qvSBlobButtonOK", "&OK"},
    {"qvSBlobButtonCancel", "&Cancel"},
    {"qvSBlobButtonClose", "&Close"},
    {"qvSBlobMemo", "(MEMO)"},
    {"qvSBlobMemoEmpty", "(memo)"},
    {"qvSBlobPicture", "(PICTURE)"},
    {"qvSBlobPictureEmpty", "(picture)"},

    // The menu of the picture editor.
    {"qvSMenuItemCaptionCut", "Cu&t"},
    {"qvSMenuItemCaptionCopy", "&Copy"},
    {"qvSMenuItemCaptionPaste", "&Paste"},
    {"qvSMenuItemCaptionDelete", "&Delete"},
    {"qvSMenuItemCaptionLoad", "&Load..."},
    {"qvSMenuItemCaptionSave", "Save &As..."},

    // Dates, the calculator, hyperlinks.
    {"qvSDatePopupClear", "Clear"},
    {"qvSDatePopupNow", "Now"},
    {"qvSDatePopupOK", "OK"},
    {"qvSDatePopupToday", "Today"},
    {"qvSDateError", "Invalid Date"},
    {"sqvSCalcError", "Error"},
    {"sqvSHyperLinkPrefix", "http://"},
    {"sqvSHyperLinkDoubleSlash", "//"},

    // The record navigator.
    {"qvNavigatorHint_First", "First record"},
    {"qvNavigatorHint_Prior", "Prior record"},
    {"qvNavigatorHint_PriorPage", "Prior page"},
    {"qvNavigatorHint_Next", "Next record"},
    {"qvNavigatorHint_NextPage", "Next page"},
    {"qvNavigatorHint_Last", "Last record"},
    {"qvNavigatorHint_Insert", "Insert record"},
    {"qvNavigatorHint_Append", "Append record"},
    {"qvNavigatorHint_Delete", "Delete record"},
    {"qvNavigatorHint_Edit", "Edit record"},
    {"qvNavigatorHint_Post", "Post edit"},
    {"qvNavigatorHint_Cancel", "Cancel edit"},
    {"qvNavigatorHint_Refresh", "Refresh data"},
    {"qvNavigatorHint_SaveBookmark", "Save Bookmark"},
    {"qvNavigatorHint_GotoBookmark", "Goto Bookmark"},
    {"qvNavigatorHint_Filter", "Filter data"},
    {"qvNavigator_DeleteRecordQuestion", "Delete record?"},

    // What can be wrong with a regular expression.
    {"sqvRegExprLine", "Line"},
    {"sqvRegExprChar", "Char"},
    {"sqvRegExprNotAssignedSourceStream", "The source stream is not assigned"},
    {"sqvRegExprEmptySourceStream", "The source stream is empty"},
    {"sqvRegExprCantUsePlusQuantifier", "The '+' quantifier cannot be applied here"},
    {"sqvRegExprCantUseStarQuantifier", "The '*' quantifier cannot be applied here"},
    {"sqvRegExprCantCreateEmptyAlt", "The alternative should not be empty"},
    {"sqvRegExprCantCreateEmptyBlock", "The block should not be empty"},
    {"sqvRegExprIllegalSymbol", "Illegal '%s'"},
    {"sqvRegExprIllegalQuantifier", "Illegal quantifier '%s'"},
    {"sqvRegExprNotSupportQuantifier", "The parameter quantifiers are not supported"},
    {"sqvRegExprIllegalIntegerValue", "Illegal integer value"},
    {"sqvRegExprTooBigReferenceNumber", "Too big reference number"},
    {"sqvRegExprCantCreateEmptyEnum", "Can't create empty enumeration"},
    {"sqvRegExprSubrangeOrder", "The starting character of the subrange must be less than the finishing one"},
    {"sqvRegExprHexNumberExpected0", "Hexadecimal number expected"},
    {"sqvRegExprHexNumberExpected", "Hexadecimal number expected but '%s' found"},
    {"sqvRegExprMissing", "Missing '%s'"},
    {"sqvRegExprUnnecessary", "Unnecessary '%s'"},
    {"sqvRegExprIncorrectSpace", "The space character is not allowed after '\\'"},
    {"sqvRegExprNotCompiled", "Regular expression is not compiled"},
    {"sqvRegExprIncorrectParameterQuantifier", "Incorrect parameter quantifier"},
    {"sqvRegExprCantUseParameterQuantifier", "The parameter quantifier cannot be applied here"},

    // Masked and spin editors.
    {"sqvMaskEditRegExprError", "Regular expression errors:"},
    {"sqvMaskEditInvalidEditValue", "The edit value is invalid"},
    {"sqvMaskEditNoMask", "None"},
    {"sqvMaskEditIllegalFileFormat", "Illegal file format"},
    {"sqvMaskEditEmptyMaskCollectionFile", "The mask collection file is empty"},
    {"sqvMaskEditMaskCollectionFiles", "Mask collection files"},
    {"qvSSpinEditInvalidNumericValue", "Invalid numeric value"},

    // The kinds of editors: a name to show, and behind the bar what it is for.
    {"sqvSEditRepositoryBlobItem", "BlobEdit|Represents the BLOB editor"},
    {"sqvSEditRepositoryButtonItem", "ButtonEdit|Represents an edit control with embedded buttons"},
    {"sqvSEditRepositoryCalcItem", "CalcEdit|Represents an edit control with a dropdown calculator window"},
    {"sqvSEditRepositoryCheckBoxItem", "CheckBox|Represents a check box control that allows selecting an option"},
    {"sqvSEditRepositoryComboBoxItem", "ComboBox|Represents the combo box editor"},
    {"sqvSEditRepositoryCurrencyItem", "CurrencyEdit|Represents an editor enabling editing currency data"},
    {"sqvSEditRepositoryDateItem", "DateEdit|Represents an edit control with a dropdown calendar"},
    {"sqvSEditRepositoryHyperLinkItem", "HyperLink|Represents a text editor with hyperlink functionality"},
    {"sqvSEditRepositoryImageComboBoxItem",
     "ImageComboBox|Represents an editor displaying the list of images and text strings within the dropdown window"},
    {"sqvSEditRepositoryImageItem", "Image|Represents an image editor"},
    {"sqvSEditRepositoryLookupComboBoxItem", "LookupComboBox|Represents a lookup combo box control"},
    {"sqvSEditRepositoryMaskItem", "MaskEdit|Represents a generic masked edit control."},
    {"sqvSEditRepositoryMemoItem", "Memo|Represents an edit control that allows editing memo data"},
    {"sqvSEditRepositoryMRUItem",
     "MRUEdit|Represents a text editor displaying the list of most recently used items (MRU) within a dropdown window"},
    {"sqvSEditRepositoryPopupItem", "PopupEdit|Represents an edit control with a dropdown list"},
    {"sqvSEditRepositorySpinItem", "SpinEdit|Represents a spin editor"},
    {"sqvSEditRepositoryRadioGroupItem", "RadioGroup|Represents a group of radio buttons"},
    {"sqvSEditRepositoryTextItem", "TextEdit|Represents a single line text editor"},
    {"sqvSEditRepositoryTimeItem", "TimeEdit|Represents an editor displaying time values"},
};
inline QString EditString(StringOf<EditStrings> name) { return GetLibraryResourceString(name); }

}  // namespace kwv
