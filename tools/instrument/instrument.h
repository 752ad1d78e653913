// What the simulated two-channel generator remembers and answers. The line it hangs on is in instrument_line.h.
#pragma once

#include <QByteArray>
#include <QMap>

namespace kwv {

class Instrument {
public:
    Instrument();

    // Takes a command without its line feed. The answer has none either; empty: the instrument says nothing.
    QByteArray Take(const QByteArray& command);

    QByteArray State() const;  // every setting on a line of its own

private:
    QMap<QByteArray, QByteArray> settings_;  // by their short names, such as SOUR1:VOLT
};

}  // namespace kwv
