#pragma once

#include "BusinessPages/KeyValue/KeyValueGap.h"
#include "BusinessPages/KeyValue/RowProfiles.h"

#include <memory>

namespace Velmora {

// A page that may consist of keys and values with a gap between them. All steps of dividing and reading it share this.
struct CKeyValuePage : CKeyValueText {
    CKeyValuePage(CKeyValueText text, const CKeyValueGap& gap)
        : CKeyValueText(std::move(text)), Gap(gap), Rows(BuildRowProfiles(*this, gap.Rect))
    {
    }

    const CKeyValueGap Gap;
    const CRowProfiles Rows;

    struct CSides {
        CSRect Keys, Values;
    };
    CSides GetSidesBounds(CSInterval rows) const // around the lines on both sides of the gap
    {
        return {.Keys = GetLinesBounds({Rect.left, rows.start, Gap.Rect.left, rows.end}),
            .Values = GetLinesBounds({Gap.Rect.right, rows.start, Rect.right, rows.end})};
    }
};

// Null: no gap runs down the page, or what stands beside it is no text.
inline std::unique_ptr<const CKeyValuePage> FindKeyValuePage(const CDocumentModelContext& context)
{
    std::optional<CKeyValueText> text = ReadKeyValueText(context);
    const std::optional<CKeyValueGap> gap = text ? FindKeyValueGap(*text) : std::nullopt;
    return gap ? std::make_unique<const CKeyValuePage>(std::move(*text), *gap) : nullptr;
}

}
