"""The system's font for Chinese. Its newer versions call the bold one Medium."""
from pathlib import Path

REGULAR, BOLD, MEDIUM = (Path(f"/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-{weight}.ttf")
                         for weight in ("Regular", "Bold", "Medium"))
BOLD, WEIGHT = (BOLD, "bold") if BOLD.exists() else (MEDIUM, "500")
