// The pages of the gallery. For a new one: write its function in a source of its own below pages/, and add a line to
// each of the two lists here.
#pragma once

#include "tools/gallery/page.h"

namespace kwv {

void ShowChecksAndGroups(GalleryPage& page);
void ShowColorSchemes(GalleryPage& page);
void ShowContainers(GalleryPage& page);
void ShowDropDownEditors(GalleryPage& page);
void ShowDatesAndTimes(GalleryPage& page);
void ShowEdits(GalleryPage& page);
void ShowFilters(GalleryPage& page);
void ShowGlyphs(GalleryPage& page);
void ShowGradientsAndFrames(GalleryPage& page);
void ShowListsAndButtons(GalleryPage& page);
void ShowListsInFrames(GalleryPage& page);
void ShowMasks(GalleryPage& page);
void ShowNumbers(GalleryPage& page);
void ShowMemosAndLinks(GalleryPage& page);
void ShowPictures(GalleryPage& page);
void ShowPageControls(GalleryPage& page);
void ShowPopups(GalleryPage& page);
void ShowPushButtonsAndListBoxes(GalleryPage& page);
void ShowScrollBars(GalleryPage& page);
void ShowTable(GalleryPage& page);
void ShowGroupedTable(GalleryPage& page);
void ShowEditedTable(GalleryPage& page);
void ShowFilteredTable(GalleryPage& page);
void ShowMillionRecords(GalleryPage& page);
void ShowMasterAndDetails(GalleryPage& page);
void ShowTabs(GalleryPage& page);
void ShowEditorStyles(GalleryPage& page);
void ShowEditorsInCells(GalleryPage& page);
void ShowTextEditors(GalleryPage& page);
void ShowTextRows(GalleryPage& page);
void ShowTexts(GalleryPage& page);
void ShowStandardLook(GalleryPage& page);
void ShowFlatLook(GalleryPage& page);
void ShowUltraFlatLook(GalleryPage& page);
void ShowOffice11Look(GalleryPage& page);
void ShowNativeLook(GalleryPage& page);

constexpr struct {
    const char* Name;
    void (*Show)(GalleryPage& page);
} Pages[] = {
    {"Edits", ShowEdits},
    {"Lists and buttons", ShowListsAndButtons},
    {"Scroll bars", ShowScrollBars},
    {"Containers", ShowContainers},
    {"Lists in frames", ShowListsInFrames},
    {"Push buttons and list boxes", ShowPushButtonsAndListBoxes},
    {"Popups", ShowPopups},
    {"Masks", ShowMasks},
    {"Tabs", ShowTabs},
    {"Text editors", ShowTextEditors},
    {"Editor styles", ShowEditorStyles},
    {"Editors in cells", ShowEditorsInCells},
    {"Numbers", ShowNumbers},
    {"Dates and times", ShowDatesAndTimes},
    {"Pages", ShowPageControls},
    {"Drop-down editors", ShowDropDownEditors},
    {"Checks and groups", ShowChecksAndGroups},
    {"Filters", ShowFilters},
    {"Table", ShowTable},
    {"Grouped table", ShowGroupedTable},
    {"Editing in a table", ShowEditedTable},
    {"Filtering a table", ShowFilteredTable},
    {"A million records", ShowMillionRecords},
    {"Master and details", ShowMasterAndDetails},
    {"Memos and links", ShowMemosAndLinks},
    {"Pictures", ShowPictures},
    {"Text on a canvas", ShowTexts},
    {"Text rows", ShowTextRows},
    {"Glyphs", ShowGlyphs},
    {"Colour schemes", ShowColorSchemes},
    {"Gradients and frames", ShowGradientsAndFrames},
    {"Look: Standard", ShowStandardLook},
    {"Look: Flat", ShowFlatLook},
    {"Look: UltraFlat", ShowUltraFlatLook},
    {"Look: Office11", ShowOffice11Look},
    {"Look: native", ShowNativeLook},
};

}  // namespace kwv
