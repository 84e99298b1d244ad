#pragma once

#include "Platform/Objects/PageContent.h"

namespace Velmora {

// Tells whether small marks to the left of a text are the bullets of a list: they are of one size, and each has a row
// of text to itself. They are marks among the page's words or, where a list is regular enough to be taken for one, the
// dots of a vertical dotted separator.
class CBulletExpert {
public:
    // The page is lent. The text height, in pixels and positive, is the greatest size of a bullet.
    CBulletExpert(const CPageContent& content, int textHeight);

    // Whether it is a mark of a bullet's size, wherever it stands.
    bool IsBulletLike(const CWordFragment& fragment) const;

    // The bullets in the first two text heights of the rectangle, from top to bottom. None, unless all marks there are
    // bullets of the text that follows them.
    Vtl::CArray<CSRect> FindBullets(const CSRect& rect) const;
    bool HasBullets(const CSRect& rect, int minCount) const { return FindBullets(rect).Size() >= minCount; }

    // How well the separator's dots do as the bullets of the text to its right, whose rectangle is not empty.
    // leftNeighbour is what stands on its other side and might claim the dots as well; empty: nothing.
    CQuality CalculateBulletQuality(
        const CDottedSeparator& separator, const CSRect& leftNeighbour, const CSRect& text) const;

private:
    CQuality calculateColumnQuality(const Vtl::CArray<CSRect>& bullets, const CSRect& rowStarts) const;
    CQuality calculatePositionQuality(const CSRect& column, const CSRect& leftNeighbour, const CSRect& text) const;

    const CPageContent& content;
    const int textHeight;
};

}
