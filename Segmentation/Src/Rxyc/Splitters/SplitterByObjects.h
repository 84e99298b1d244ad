#pragma once

#include "Platform/Objects/LineFragment.h"
#include "Rxyc/RxycSplitRecord.h"

namespace Velmora {

// The classic step of the XY-cut: projects the text of a block onto both axes and cuts it along the white gaps of one
// of them. Where the text has none, it cuts off what stands apart in the margins.
class CRxycSplitterByObjects {
public:
    struct COptions {
        bool ShouldUseVerticalFragments = false; // besides the horizontal ones
        // A vertical word that is two text heights wide may be cut where its letters stand apart. Words must then be of
        // high quality to tell a change of font.
        bool ShouldSplitVerticalFragments = false;
        bool ShouldCutHorizontally = true;
        bool ShouldCutVertically = true;
        // The widest vertical gap will do, however narrow it is.
        bool IsWidestGapMode = false;
        // Horizontal gaps may be narrower, and need not be quite free of text.
        bool IsHieroglyphicMode = false;
        // When both directions have cuts, those that run through fewer of these lines are better. Lent, may be null.
        const CLineFragments* Lines = nullptr;
    };

    CRxycSplitterByObjects(const CRxycBlock& block, const COptions& options) : block(block), options(options) {}

    // Of one direction, with their qualities.
    CSplitPoints FindCuts() const;
    // How well such cuts divide the block; the worst without any.
    CQuality RateCuts(const CSplitPoints& cuts) const;
    CRxycSplitRecord Split() const;

private:
    CSplitPoints chooseCuts(const CSplitPoints& horizontal, const CSplitPoints& vertical) const;

    const CRxycBlock& block;
    const COptions options;
};

}
