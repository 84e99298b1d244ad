#pragma once

namespace Velmora {

// What white gaps between columns are measured by, in pixels.
struct CGapScale {
    int Resolution = 0;
    int TextHeight = 0, VerticalSpacing = 0, HorizontalSpacing = 0; // typical of the text, at least 1
    bool HasWideGaps = false;                                       // as rendered pages do

    int GetSearchWidth() const { return (HasWideGaps ? 7 : 4) * HorizontalSpacing; } // for one gap
    int GetSearchHeight() const { return 3 * TextHeight + 2 * VerticalSpacing; }     // for the lines around a word
};

}
