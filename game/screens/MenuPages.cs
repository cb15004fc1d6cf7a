using Orvane.UI;

namespace FumbleStar;

/// <summary>Lets code turn the menu's pages by <see cref="MenuPage"/>. <see cref="SlidePanel"/> itself counts them from 1.</summary>
internal static class MenuPages
{
    extension(SlidePanel pages)
    {
        public MenuPage Page => (MenuPage)(pages.CurrentScreen - 1);
        public void SlideTo(MenuPage page) => pages.SlideToScreen((int)page + 1);
        public void JumpTo(MenuPage page) => pages.JumpToScreen((int)page + 1);
    }
}
