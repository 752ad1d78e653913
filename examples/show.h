// How the examples end their main: the form shows until it is closed. With `--picture FILE` it is written there
// instead.
#pragma once

#include "platform/base/guard.h"
#include "platform/windows/form.h"

#include <QCoreApplication>

inline int Show(kwv::TCustomForm& form) {
    form.Position = kwv::FormPosition::ScreenCenter;
    // What is being typed is kept. If it can't be, a message says why, and the form stays.
    form.OnCloseQuery = [](kwv::TCustomForm& closing, bool& can_close) {
        can_close = kwv::Guarded([&] { closing.StoreTyping(); });
    };
    form.Show();
    const QStringList arguments = QCoreApplication::arguments();
    if (arguments.value(1) == "--picture") {
        QCoreApplication::processEvents();
        return form.Picture().save(arguments.value(2)) ? 0 : 1;
    }
    return QCoreApplication::exec();
}
