#pragma once

#include "Charts/ChartDocumentModelObject.h"
#include "Pictures/PictureDocumentModelObject.h"
#include "Platform/Vantle/EnumSet.h"
#include "Tables/TableDocumentModelObject.h"
#include "Text/Blocks/AdditionalTextBlock.h"

#include <variant>

namespace Velmora {

enum TPageAreaObjectType {
    PAT_Line,            // CLineFragment
    PAT_Table,           // CTableDocumentModelObject
    PAT_Chart,           // CChartDocumentModelObject
    PAT_Picture,         // CPictureDocumentModelObject
    PAT_SeparatorsBox,   // CSeparatorsBox
    PAT_PicturePart,     // CRectangularObject: a place that may belong to a picture with text in it
    PAT_InvertedZone,    // CInvertedZone
    PAT_TextureArea,     // CTextureArea
    PAT_PictureWord,     // CWordFragment: a picture of the source document
    PAT_RasterComponent, // CRasterComponent
    PAT_Separator,       // CSeparatorVariant
    PAT_TextBlock,       // CAdditionalTextBlock
    PAT_Count
};
using CPageAreaObjectTypes = Vtl::CEnumSet<TPageAreaObjectType>;
inline constexpr CPageAreaObjectTypes AllPageAreaObjects = CPageAreaObjectTypes::FromBits((1 << PAT_Count) - 1);

// The part of something on the page that lies in an area. Its rectangle is never empty; it has a shape of its own if
// what lies in the area is no rectangle. Areas share it, as it never changes.
class CPageAreaObject : public CShapedObject {
public:
    // Cuts the source to the area, which it must meet. Lines of several words, charts and boxes are never cut: they
    // stand for themselves even where they reach out. Objects of the page are shared, values copied or moved.
    template<class T>
    CPageAreaObject(T&& source, const Image::IRegion& area) : source(hold(std::forward<T>(source)))
    {
        cutTo(area);
    }
    // Its part in a smaller area, by the same rules.
    Vtl::CPtr<const CPageAreaObject> GetPartIn(const Image::IRegion& area) const;

    TPageAreaObjectType GetType() const { return static_cast<TPageAreaObjectType>(source.index()); }
    bool IsInside() const { return isInside; } // it wasn't cut
    // What it is a part of; of another type: internal error.
    template<class T>
    const T& GetSource() const
    {
        const CHolder<T>* const holder = std::get_if<CHolder<T>>(&source);
        Vtl::CheckInternal(holder != nullptr);
        return **holder;
    }
    template<class T>
    static constexpr TPageAreaObjectType TypeOf(); // of the parts of a T

private:
    template<class T>
    static constexpr bool isPageObject = std::is_base_of_v<Vtl::CFastObject, T>;
    template<class T>
    using CHolder = std::conditional_t<isPageObject<T>, Vtl::CPtr<const T>, std::shared_ptr<const T>>;
    template<class... T>
    using CHolders = std::variant<CHolder<T>...>;
    // In the order of the types.
    using CSource = CHolders<CLineFragment, CTableDocumentModelObject, CChartDocumentModelObject,
        CPictureDocumentModelObject, CSeparatorsBox, CRectangularObject, CInvertedZone, CTextureArea, CWordFragment,
        CRasterComponent, CSeparatorVariant, CAdditionalTextBlock>;

    template<class T>
    static auto hold(T&& source)
    {
        using TSource = std::remove_cvref_t<T>;
        if constexpr (isPageObject<TSource>)
            return CHolder<TSource>(&source);
        else
            return std::make_shared<const TSource>(std::forward<T>(source));
    }
    explicit CPageAreaObject(const CSource& source) : source(source) {}
    void cutTo(const Image::IRegion& area);

    const CSource source;
    bool isInside = true;
};
using CPageAreaObjects = Vtl::CArray<const CPageAreaObject*>;
using CSharedPageAreaObjects = Vtl::CArray<Vtl::CPtr<const CPageAreaObject>>;

template<class T>
constexpr TPageAreaObjectType CPageAreaObject::TypeOf()
{
    return []<class... THolders>(const std::variant<THolders...>*) {
        int index = 0;
        (void)((!std::is_same_v<CHolder<T>, THolders> && ++index) && ...);
        return static_cast<TPageAreaObjectType>(index);
    }(static_cast<const CSource*>(nullptr));
}

}
