Custom/Dye
