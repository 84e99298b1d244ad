#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Rxyc/RxycBlock.h"

#include <optional>

namespace Velmora {

// The measures of a block's reliable words, in pixels; -1: unknown. Horizontal and vertical words are measured apart,
// and a measure that both give is their mean. The block is lent, and must not change.
class CRxycTextMetrics {
public:
    explicit CRxycTextMetrics(const CRxycBlock& block);

    const CSRect& GetContentRect() const { return contentRect; }
    int GetTextHeight() const { return textHeight; }
    int GetLineSpacing() const { return lineSpacing; }
    int GetWordSpacing() const;

private:
    // The words of one direction.
    struct CText {
        CWords Words;
        int Height = -1;
    };

    CSRect calculateContentRect() const;
    int calculateWordSpacing(bool isVertical) const;

    const CRxycBlock& block;
    const Vtl::CPtr<const IObjectsExtraction> extraction;
    CText texts[2]; // horizontal, vertical
    CSRect contentRect;
    int textHeight = -1, lineSpacing = -1;
    mutable std::optional<int> wordSpacing; // needs lines of its own, so it waits until it is asked for
};

}
