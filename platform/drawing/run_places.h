// Where the characters of a run stand, as DrawRun, DrawTabbedRun or DrawSpacedRun sets them. Where letters join, or
// some are read from the right, the width of what stands before a character doesn't tell its place.
#pragma once

#include "platform/drawing/text.h"

class QTextLayout;

namespace kwv {

struct RunRules {
    kwv::Reading Reading = kwv::Reading::OfItself;
    bool ExpandTabs = false;
    int From = 0;   // the run begins so many pixels behind a tab stop
    int Extra = 0;  // pixels spread over its blanks
};

class RunPlaces {
public:
    RunPlaces(const TFont& font, QStringView run, const RunRules& rules = {});
    ~RunPlaces();

    int XOf(int position) const;  // of a caret before that character
    int PositionAt(int x) const;  // the nearest one for a caret

    struct Stretch {
        int Left = 0, Right = 0;
    };
    // What these characters take up, from left to right. In a text of both directions it can be several stretches.
    std::vector<Stretch> StretchesOf(int from, int to) const;

private:
    // What stands between two tabs, or up to a blank that has grown.
    struct Part {
        int Start = 0;
        int Length = 0;
        int Left = 0;
        QString Text;  // as Qt is given it

        int Mark() const { return int(Text.size()) - Length; }  // before the run's own characters
    };

    bool IsPlain(const Part& part) const;
    int XIn(const Part& part, int position) const;
    const QTextLayout& LayoutOf(const Part& part) const;
    void AddStretches(const Part& part, int from, int to, std::vector<Stretch>& stretches) const;

    TFont font_;
    RunRules rules_;
    std::vector<Part> parts_;
    // The part that was asked about last: questions come in clusters.
    mutable std::unique_ptr<QTextLayout> layout_;
    mutable const Part* laid_out_ = nullptr;
};

}  // namespace kwv
