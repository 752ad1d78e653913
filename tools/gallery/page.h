// A page of the gallery. Its controls flow: each stands below the one before, with a heading, and where the page ends a
// new column begins.
#pragma once

#include "platform/windows/win_control.h"

namespace kwv {

class GalleryPage {
public:
    explicit GalleryPage(TWinControl& on) : on_(on) {}

    template <class T>
    T& Add(const char* heading, int width, int height) {
        T* const control = Create<T>(&on_);
        Place(*control, heading, width, height);
        return *control;
    }
    void BeginColumn();

private:
    void Place(TControl& control, const char* heading, int width, int height);

    TWinControl& on_;
    int left_ = 16, top_ = 0;
    int column_width_ = 0;
};

}  // namespace kwv
