#pragma once

#include "Pictures/Screenshots/ScreenshotsSearch.h"

#include <optional>

// Title bars of windows: a dark strip along the upper side, or what a line cuts off there.

namespace Velmora {

struct CHeaderCandidate {
    CSRect Rect; // as wide as the frame
    CQuality Quality;
    bool IsStrip = false;    // it is filled
    bool IsDarkZone = false; // it is filled with light text in it
};

// A dark zone in the frame.
std::optional<CHeaderCandidate> FindDarkHeader(const CScreenshotsSearch& search, const CSRect& frame);
// A dark zone right above the frame and as wide as it; null: there is none. The window is then larger than its frame.
const CInvertedZone* FindZoneAbove(const CScreenshotsSearch& search, const CSRect& frame);
CHeaderCandidate MakeHeaderOfZone(const CScreenshotsSearch& search, const CInvertedZone& zone, const CSRect& frame);
// By the line or the edge below it.
std::optional<CHeaderCandidate> FindHeaderByLines(const CScreenshotsSearch& search, const CSRect& frame);

// How well the height fits a title bar.
CQuality RateHeaderHeight(const CScreenshotsSearch& search, int height);
// How much of the header is covered by text that the source document has there: at most half of the best quality.
CQuality RateHeaderText(const CScreenshotsSearch& search, const CSRect& header);
// Whether it shows what title bars do: some signs at the right end, and a wide gap before them.
CQuality RateHeaderSigns(const CScreenshotsSearch& search, const CHeaderCandidate& header);

}
