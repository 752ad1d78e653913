#include "library/editors/set/pictures/small_pictures.h"

#include "library/foundation/look/pixel_art.h"

namespace kwv {

namespace {

// The pictures of a table stand side by side.
// clang-format off
constexpr std::string_view ClipboardPictures[][3] = {
    {"................", "................", "................"},
    {"....K.....K.....", ".KKKKKKKK.......", ".....KKKK......."},
    {"....K.....K.....", ".KWWWWWWK.......", ".OOOKSSSSKOOO..."},
    {"....KS...SK.....", ".KWSSSSWK.......", ".OYYKKKKKKYYO..."},
    {".....K...K......", ".KWWWWNNNNNNNNN.", ".OYYYYYYYYYYO..."},
    {".....KS.SK......", ".KWSSSNWWWWWWWN.", ".OYYYYYYYYYYO..."},
    {"......K.K.......", ".KWWWWNWBBBBBWN.", ".OYYYYNNNNNNNNN."},
    {"......SKS.......", ".KWSSSNWWWWWWWN.", ".OYYYYNWWWWWWWN."},
    {"......KSK.......", ".KWWWWNWBBBBBWN.", ".OYYYYNWBBBBBWN."},
    {"....NNN.NNN.....", ".KWWWWNWWWWWWWN.", ".OYYYYNWWWWWWWN."},
    {"...N..N.N..N....", ".KKKKKNWBBBBBWN.", ".OYYYYNWBBBBBWN."},
    {"..N...N.N...N...", "......NWWWWWWWN.", ".OYYYYNWWWWWWWN."},
    {"..N...N.N...N...", "......NWBBBWWWN.", ".OOOOONWBBBWWWN."},
    {"..N..N...N..N...", "......NWWWWWWWN.", "......NWWWWWWWN."},
    {"...NN.....NN....", "......NNNNNNNNN.", "......NNNNNNNNN."},
    {"................", "................", "................"},
};

constexpr std::string_view OtherMenuPictures[][3] = {
    {"................", "................", "................"},
    {"................", "................", ".NNNNNNNNNNNNN.."},
    {"...R........R...", ".OOOO...........", ".NBBWWWWWWWWBBN."},
    {"..RRR......RRR..", "OYYYYO..........", ".NBBWWWWWNNWBBN."},
    {"...RRR....RRR...", "OYYYYYOOOOOOO...", ".NBBWWWWWNNWBBN."},
    {"....RRR..RRR....", "OYYYYYYYYYYYO...", ".NBBWWWWWWWWBBN."},
    {".....RRRRRR.....", "OYYOOOOOOOOOOOOO", ".NBBBBBBBBBBBBN."},
    {"......RRRR......", "OYYOYYYYYYYYYYYO", ".NBBBBBBBBBBBBN."},
    {"......RRRR......", "OYOYYYYYYYYYYYO.", ".NBWWWWWWWWWWBN."},
    {".....RRRRRR.....", "OYOYYYYYYYYYYYO.", ".NBWSSSSSSSSWBN."},
    {"....RRR..RRR....", "OOYYYYYYYYYYYO..", ".NBWWWWWWWWWWBN."},
    {"...RRR....RRR...", "OOYYYYYYYYYYYO..", ".NBWSSSSSSSSWBN."},
    {"..RRR......RRR..", "OYYYYYYYYYYYO...", ".NBWWWWWWWWWWBN."},
    {"...R........R...", "OOOOOOOOOOOOO...", ".NBWWWWWWWWWWBN."},
    {"................", "................", ".NNNNNNNNNNNNNN."},
    {"................", "................", "................"},
};

constexpr std::string_view BlobIcons[][4] = {
    {"..................", "..................", "..................", ".................."},
    {"...KKKKKKKKK......", "...KKKKKKKKK......", "..................", ".................."},
    {"...KWWWWWWWKK.....", "...KWWWWWWWKK.....", ".KKKKKKKKKKKKKKKK.", ".KKKKKKKKKKKKKKKK."},
    {"...KWWWWWWWKWK....", "...KWWWWWWWKWK....", ".KCCCCCCCCCCCCCCK.", ".KWWWWWWWWWWWWWWK."},
    {"...KWNWNNNWKKKK...", "...KWBBBBBWKKKK...", ".KCCCCCCCCCCYYCCK.", ".KWWWWWWWWWWWWWWK."},
    {"...KWNWNWNWWWWK...", "...KWWWWWWWWWWK...", ".KCCCCCCCCCYYYYCK.", ".KWWWWWWGGGWWWWWK."},
    {"...KWNWNWNWNWWK...", "...KWBBBBBBBBWK...", ".KCCCCGCCCCYYYYCK.", ".KWWWWWWGGGWWWWWK."},
    {"...KWNWNNNWNWWK...", "...KWWWWWWWWWWK...", ".KCCCGGGCCCCYYCCK.", ".KWWRRRWGGGWWWWWK."},
    {"...KWWWWWWWWWWK...", "...KWBBBBBBBBWK...", ".KCCGGGGGCCCCCCCK.", ".KWWRRRWGGGWBBWWK."},
    {"...KWNNNWNWWNWK...", "...KWWWWWWWWWWK...", ".KCGGGGGGGCCGCCCK.", ".KWWRRRWGGGWBBWWK."},
    {"...KWNWNWNWWNWK...", "...KWBBBBBBBBWK...", ".KGGGGGGGGGGGGCCK.", ".KWWRRRWGGGWBBWWK."},
    {"...KWNWNWNWWNWK...", "...KWWWWWWWWWWK...", ".KGGGGGGGGGGGGGCK.", ".KWSSSSSSSSSSSSWK."},
    {"...KWNNNWNWWNWK...", "...KWBBBBWWWWWK...", ".KGGGGGGGGGGGGGGK.", ".KWWWWWWWWWWWWWWK."},
    {"...KWWWWWWWWWWK...", "...KWWWWWWWWWWK...", ".KKKKKKKKKKKKKKKK.", ".KKKKKKKKKKKKKKKK."},
    {"...KKKKKKKKKKKK...", "...KKKKKKKKKKKK...", "..................", ".................."},
    {"..................", "..................", "..................", ".................."},
};
// clang-format on

using Rows = std::array<std::string_view, 16>;

template <std::size_t Count>
Rows PictureOf(const std::string_view (&table)[16][Count], int index) {
    Q_ASSERT(index >= 0 && index < int(Count));
    Rows rows;
    std::ranges::transform(table, rows.begin(), [index](const auto& row) { return row[index]; });
    return rows;
}

// clang-format off
void DrawColored(TCanvas& canvas, TPoint at, const Rows& rows) {
    DrawPixelArt(canvas, at, rows, {
        {'K', 0x484848}, {'S', 0x989898}, {'W', clWhite},  {'N', 0x804020}, {'B', 0xC87838},
        {'C', 0xF8DCB0}, {'G', 0x489848}, {'Y', 0x68D0F8}, {'O', 0x2070A0}, {'R', 0x3838C8}});
}

void DrawPale(TCanvas& canvas, TPoint at, const Rows& rows) {
    DrawPixelArt(canvas, at, rows, {
        {'K', 0xA0A0A0}, {'S', clSilver}, {'W', clWhite},  {'N', 0xD8D8D8}, {'B', 0xD8D8D8},
        {'C', clWhite},  {'G', 0xD8D8D8}, {'Y', 0xD8D8D8}, {'R', 0xD8D8D8}});
}
// clang-format on

}  // namespace

void DrawMenuPicture(TCanvas& canvas, TPoint at, int index) {
    constexpr int InATable = 3;
    DrawColored(canvas, at, PictureOf(index < InATable ? ClipboardPictures : OtherMenuPictures, index % InATable));
}

void DrawBlobIcon(TCanvas& canvas, TPoint at, int index) {
    (index % 2 == 0 ? DrawPale : DrawColored)(canvas, at, PictureOf(BlobIcons, index / 2));
}

}  // namespace kwv
