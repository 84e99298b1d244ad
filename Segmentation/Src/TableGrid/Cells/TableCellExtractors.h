#pragma once

#include "Platform/Objects/LineFragment.h"
#include "Platform/Vantle/HashTable.h"
#include "Toolset/Src/DocumentModelObject.h"
#include "Toolset/Src/Geometry/RectOrders.h"

#include <optional>

namespace Velmora {

struct CRectHash {
    std::size_t operator()(const CSRect& rect) const
    {
        const auto pack = [](int16_t x, int16_t y) {
            return static_cast<std::size_t>(static_cast<uint16_t>(x)) << 16 | static_cast<uint16_t>(y);
        };
        return pack(rect.left, rect.top) * 33 + pack(rect.right, rect.bottom);
    }
};

// Reads the text of cells anew from the words of the page, each cell by itself. Answers are kept by rectangle.
class CTableCellLinesExtractor {
public:
    // Text height in pixels, at least 1 when a cell is asked for.
    CTableCellLinesExtractor(const CPagePtr& page, int textHeight, bool allowVerticalText);

    // The good lines of that direction, rows or columns, which most of the text has. Never null.
    const Vtl::CPtr<const CLineFragments>& GetCellLines(const CSRect& cellRect) const;

private:
    Vtl::CPtr<const CLineFragments> extractLines(const CSRect& cellRect) const;

    const CPagePtr page;
    const int textHeight;
    const bool allowVerticalText;
    mutable Vtl::CMap<CSRect, Vtl::CPtr<const CLineFragments>, CRectHash> answers;
};

// The pictures of the source document that lie in a cell. Answers are kept by rectangle.
class CTableCellPicturesExtractor {
public:
    explicit CTableCellPicturesExtractor(const CPagePtr& page) : page(page) {}

    // Widened by a point on each side. Strips of one picture are put together again.
    const Vtl::CArray<CSRect>& GetCellPictures(const CSRect& cellRect) const;

private:
    Vtl::CArray<CSRect> extractPictures(const CSRect& cellRect) const;

    const CPagePtr page;
    mutable Vtl::CMap<CSRect, std::optional<Vtl::CArray<CSRect>>, CRectHash> answers;
};

}
