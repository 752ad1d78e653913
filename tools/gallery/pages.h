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
    // The grid. The gallery opens on the first page.
    {"Filtering a table", ShowFilteredTable},
    {"Editing in a table", ShowEditedTable},
    {"Master and details", ShowMasterAndDetails},
    {"Grouped table", ShowGroupedTable},
    {"Table", ShowTable},
    {"A million records", ShowMillionRecords},
    {"Filters", ShowFilters},

    // Editors
    {"Text editors", ShowTextEditors},
    {"Masks", ShowMasks},
    {"Drop-down editors", ShowDropDownEditors},
    {"Numbers", ShowNumbers},
    {"Dates and times", ShowDatesAndTimes},
    {"Checks and groups", ShowChecksAndGroups},
    {"Memos and links", ShowMemosAndLinks},
    {"Pictures", ShowPictures},
    {"Push buttons and list boxes", ShowPushButtonsAndListBoxes},
    {"Editors in cells", ShowEditorsInCells},
    {"Editor styles", ShowEditorStyles},

    // Tabs
    {"Pages", ShowPageControls},
    {"Tabs", ShowTabs},

    // What they stand on
    {"Containers", ShowContainers},
    {"Lists in frames", ShowListsInFrames},
    {"Popups", ShowPopups},
    {"Scroll bars", ShowScrollBars},
    {"Edits", ShowEdits},
    {"Lists and buttons", ShowListsAndButtons},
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
