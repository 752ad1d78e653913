// Comments as lines of text. A file has them in the code page of stored files, or as UTF-8 with its mark in front; a
// full block goes on in the next one.
#pragma once

#include <QByteArrayList>
#include <QStringList>

namespace kwv {

QStringList LinesOfBlocks(const QByteArrayList& blocks);
QByteArrayList BlocksOfLines(const QStringList& lines);

}  // namespace kwv
