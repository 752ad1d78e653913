// The mode of pictures that have a time: the time editor's, and that of a date with its time. An hour that the clock
// lacks is converted at once: where it has twelve hours, 14:30 shows 02:30 PM. Where it has 24, a "p" behind 2:30 makes
// 14:30 of it.
#pragma once

#include "library/editors/masks/standard_mode.h"
#include "library/editors/set/dates/time_parts.h"

namespace kwv {

class TimePictureMode : public TqvMaskEditStandardMode {
public:
    bool PressSymbol(MaskedField& field, char32_t& character) override;

protected:
    // The part at a position, counted from 1. Nothing where the picture shows no time.
    virtual std::optional<TqvTimePartInfo> PartAt(int position) const = 0;
    bool StandsFor(char32_t typed, char32_t literal) const override { return IsSameSeparator(typed, literal); }

private:
    std::optional<TqvTimePartInfo> FindPart(TimePart kind, const QString& text) const;
    QString WithHour(QString text, int hour) const;
};

}  // namespace kwv
